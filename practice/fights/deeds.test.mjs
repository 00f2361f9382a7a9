import assert from 'node:assert/strict';
import { test } from 'node:test';
import { control, enter, sleep } from '../tests/testServer.mjs';
import { rollLoot } from '../things/loot.mjs';

test('deeds are counted, and gold falls double in a golden hour, but gifts are what they say', async () => {
  const rosa = await enter('rosa');
  const { stats, milestones } = await rosa.hear('starter_stats');
  assert.deepEqual(stats, {});
  assert.ok(milestones.killMonster > 0);
  await control('golden', { seconds: 30 });
  const golden = await rosa.hear('golden_hour_state', ({ active }) => active);
  assert.equal(golden.multiplier, 2);
  assert.ok(golden.gold && golden.endAt > Date.now());
  const coins = { kind: 'currency', type: 'gold', dropChance: 1, minAmount: 5, maxAmount: 5 };
  assert.equal(rollLoot({ tests: { goldenUntil: golden.endAt } }, [coins])[0].amount, 10);
  rosa.send('redeem_giftcode', { code: 'welcome' });
  const { rewards } = await rosa.hear('giftcode_result');
  const given = (await rosa.hear('lootDropItem')).items.find(({ itemType }) => itemType === 'gold');
  assert.equal(given.quantity, rewards.find(({ key }) => key === 'gold').quantity);
});

test('whoever gives up the shield is no newcomer any more, and is told at once', async () => {
  const rosa = await enter('brave_rosa');
  assert.equal((await rosa.hear('starter_stats')).isStarter, true);
  rosa.send('shield_off', {});
  await rosa.hear('starter_stats', ({ isStarter }) => !isStarter);
});

test('the last monster of a goal brings green diamonds, the next one none', async () => {
  const rosa = await enter('busy_rosa');
  const [{ milestones: { killMonster } }, { profile }] = [await rosa.hear('starter_stats'), await rosa.hear('info')];
  await control('player', { username: 'busy_rosa', level: 50 });
  const { ids } = await control('spawn', { username: 'busy_rosa', monster: 'slime', count: killMonster + 1 });
  for (const instanceId of ids) {
    rosa.send('monster_damage', { instanceId });
    await sleep(0.15);
  }
  await rosa.hear('starter_stats', ({ stats }) => stats.killMonster > killMonster);
  const told = (wanted) => rosa.heard.filter(({ type }) => type === wanted).map(({ payload }) => payload);
  assert.equal(told('notify').filter(({ key }) => key === 'msg.goal.monsters').length, 1);
  assert.ok(told('info').at(-1).profile.green_diamond > profile.green_diamond);
  rosa.leave();
});
