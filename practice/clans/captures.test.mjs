// Wild pets: who may throw a rope, who wins, and what comes into the bag.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, itemsOf, sleep } from '../tests/testServer.mjs';

// A member of a clan before the wild pet of this species.
async function hunter(username, type, health) {
  const client = await enter(username);
  await control('player', { username, level: 9 });
  await control('giveClan', { username, name: `${username}-clan`, land: false });
  const { id } = await control('meetPet', { username, type, health, isWild: true });
  return { client, id };
}

const captured = (client, fits) => client.hear('wild_pet_capture', fits, 20);
const count = async (client, type) => (await itemsOf(client)).filter(({ itemType }) => itemType === type).reduce((sum, { quantity }) => sum + quantity, 0);

test('a rope holds weak ones only, and whoever feeds it wins it', async () => {
  const { client: anna, id } = await hunter('anna', 'owl', 200);
  assert.equal((await ask(anna, 'wildPetRopeRequest', {}, 'notify')).key, 'clan.pet.none_weak');
  const { client: ben } = await hunter('ben', 'owl', 78);  // 30 % of 260
  ben.send('wildPetRopeRequest', {});
  assert.deepEqual((await captured(anna)).ropes, ['ben']);
  anna.send('wildPetRopeRequest', {});
  assert.deepEqual((await captured(ben, ({ ropes }) => ropes.length === 2)).ropes, ['ben', 'anna']);
  assert.equal((await ask(anna, 'wildPetFeedRequest', {}, 'notify')).key, 'clan.pet.not_hungry');

  anna.forget();
  anna.send('clan_pet_damage', { id });
  const { food, progress } = await captured(anna, ({ wantsFood }) => wantsFood);
  assert.deepEqual([food, progress >= 50], [4, true]);
  anna.send('wildPetFeedRequest', {});
  await captured(anna, ({ ropes }) => ropes.length === 0);
  assert.ok(!anna.heard.some(({ type }) => type === 'clan_pet_damaged'));
  assert.equal((await anna.hear('clan_pet_despawned')).id, id);
  const { playerMounts } = await anna.hear('load_player_mount');
  assert.ok(playerMounts.some((mount) => mount.id === id && mount.isPet && mount.petType === 'owl'));
  await ben.hear('notify', ({ key, args }) => key === 'clan.pet.caught_by' && args[0] === 'anna');
  assert.deepEqual([await count(anna, 'rope'), await count(anna, 'food'), await count(ben, 'rope')], [1, 4, 1]);
});

test('a weak one is spared by blades, and stays weak until somebody comes back with a rope', async () => {
  const { client, id } = await hunter('dirk', 'fox', 60);
  client.forget();
  for (let blow = 0; blow < 15; blow++) {
    client.send('clan_pet_damage', { id });
    await sleep(0.1);
  }
  const heard = (type) => client.heard.filter((message) => message.type === type).map(({ payload }) => payload);
  assert.ok(heard('clan_pet_damaged').length > 10 && heard('clan_pet_damaged').at(-1).newHealth > 45);
  assert.equal(heard('notify').filter(({ key }) => key === 'clan.pet.weak').length, 1);
  await control('player', { username: 'dirk', x: 0, y: 0 });
  await sleep(7);
  assert.ok(!heard('clan_pet_hp_batch').some(({ items }) => items.some((healed) => healed.id === id)));
  await control('meetPet', { username: 'dirk', type: 'fox', isWild: true });
  client.send('wildPetRopeRequest', {});
  await captured(client, ({ ropes }) => ropes.includes('dirk'));
  client.send('wildPetUnropeRequest', {});
});

test('whoever leaves the circle loses his rope, and the pet is free again', async () => {
  const { client } = await hunter('carl', 'fox', 50);
  client.send('wildPetRopeRequest', {});
  await captured(client, ({ ropes }) => ropes.includes('carl'));
  client.forget();
  await control('player', { username: 'carl', x: 0, y: 0 });
  await captured(client, ({ ropes }) => ropes.length === 0);
  assert.ok(!client.heard.some(({ type }) => type === 'clan_pet_despawned'));
});
