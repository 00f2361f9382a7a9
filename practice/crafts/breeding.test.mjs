// Two mounts and their price for a baby.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, give } from '../tests/testServer.mjs';

const [FEMALE, MALE] = [0, 1];

const breed = (client, mountAId, mountBId) => ask(client, 'breeding', { mountAId, mountBId, userName: 'ada' });

test('a pair leaves for a baby of their kind and tier, which has the best of their lines; others are refused', async () => {
  const ada = await enter('ada');
  const wolf = (gender, fields) => give('ada', { type: 'wolf', gender, ...fields });
  ada.send('redeem_giftcode', { code: 'stable' });
  const { playerMounts } = await ada.hear('load_player_mount', (list) => list.playerMounts.length === 4);
  const [mother, father] = playerMounts.slice(-2);
  assert.deepEqual([mother.gender, father.gender, mother.mount.type], [FEMALE, MALE, 'wolf']);

  const many = Array.from({ length: 12 }, () => ({ key: 'Armor', value: 3 }));
  const unfit = [await wolf(FEMALE, { isMarketListed: true }), await wolf(FEMALE, { is_baby: 1 }), await wolf(FEMALE, { type: 'horse' }), await wolf(MALE),
    await wolf(FEMALE, { ext_effect: many }), father.id, 'nobody'];
  for (const other of unfit) assert.equal((await breed(ada, father.id, other)).message, 'breed_unfit');

  await control('breeding', { username: 'ada', evolves: false, isTwin: false });
  const born = await breed(ada, father.id, mother.id);
  assert.deepEqual([born.deletedMountIds, born.newGreenDiamond, born.isTwin], [[father.id, mother.id], 1600, false]);
  assert.deepEqual([born.babyMount.mount.type, born.babyMount.evolved, born.babyMount.is_baby], ['wolf', 0, 1]);
  assert.equal((await breed(ada, father.id, mother.id)).success, false);

  // Of different tiers, and at the last one.
  await control('player', { username: 'ada', red_diamond: 20 });
  const better = await wolf(MALE, { evolved: 2, ext_effect: [{ key: 'Speed', value: 90 }, { key: 'Armor', value: 4 }] });
  const worse = await wolf(FEMALE, { ext_effect: [{ key: 'Armor', value: 7 }] });
  await control('breeding', { username: 'ada', evolves: true, isTwin: true, totals: false });
  const twins = await breed(ada, better, worse);
  assert.deepEqual([twins.babyMount.evolved, twins.isTwin, 'newRedDiamond' in twins], [2, true, false]);
  assert.deepEqual(twins.babyMountTwin.ext_effect, [{ key: 'Speed', value: 90 }, { key: 'Armor', value: 7 }]);
  assert.equal((await breed(ada, await wolf(MALE, { evolved: 1 }), await wolf(FEMALE))).message, 'not_enough_red_diamond');
  ada.leave();
});
