// Pets: who may feed, take, settle and revive them, and how they fight.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, give, itemsOf, sleep } from '../tests/testServer.mjs';

// A member of a fresh clan whose pets he knows by their species.
async function member(username, name) {
  const client = await enter(username);
  await control('player', { username, level: 9 });
  await control('giveClan', { username, name });
  const pets = {};
  for (const type of ['fox', 'tortoise', 'boar']) pets[type] = await client.hear('clan_pet_spawned', (pet) => pet.type === type && pet.clanName === name);
  return { client, pets };
}

const updated = (client, { id }, fits) => client.hear('clan_pet_updated', (pet) => pet.id === id && fits(pet), 15);
const refusal = async (client, type, request) => (await ask(client, type, request, 'notify')).key;

test('whoever comes sees all pets, the wild ones, too', async () => {
  const { pets } = await (await enter('ada')).hear('clan_pet_list');
  assert.ok(pets.some(({ isWild, clanName }) => isWild && clanName === ''));
  const guard = pets.find(({ effectiveStance }) => effectiveStance === 'aggressive');
  assert.deepEqual([guard.clanName, guard.isAdult, guard.state], ['Highlanders', true, 'alive']);
});

test('a young one eats what it wants, when it is hungry, until it is grown', async () => {
  const { client, pets: { fox } } = await member('bob', 'Badgers');
  assert.deepEqual([fox.isHungry, fox.hungryFood, fox.isAdult], [true, 4, false]);
  const foodOf = async () => (await itemsOf(client)).filter(({ itemType, evolved }) => itemType === 'food' && evolved === 4).reduce((sum, row) => sum + row.quantity, 0);
  assert.equal(await foodOf(), 5);
  client.send('clanPetFeedRequest', { petId: fox.id });
  const fed = await updated(client, fox, ({ growth }) => growth === 25);
  assert.deepEqual([fed.isHungry, fed.hungryFood, fed.feedCount], [false, -1, 1]);
  assert.equal(await foodOf(), 4);
  assert.equal(await refusal(client, 'clanPetFeedRequest', { petId: fox.id }), 'clan.pet.not_hungry');
  assert.equal(await refusal(client, 'clanPetTakeRequest', { petId: fox.id }), 'clan.pet.young');

  await control('meetPet', { username: 'bob', type: 'fox', growth: 75, hungryAt: 0, hungryFood: 11 });
  assert.equal(await refusal(client, 'clanPetFeedRequest', { petId: fox.id }), 'clan.pet.no_food');
  await give('bob', { type: 'food', evolved: 11 });
  client.forget();
  client.send('clanPetFeedRequest', { petId: fox.id });
  const grown = await updated(client, fox, ({ isAdult }) => isAdult);
  assert.deepEqual([grown.maxHealth, grown.extEffect.length], [fox.maxHealth * 2, 1]);
});

test('a grown one goes along with one member, is minded as he says, and goes home', async () => {
  const { client, pets: { tortoise, boar } } = await member('cleo', 'Cranes');
  assert.equal(await refusal(client, 'clanPetStanceRequest', { stance: 'follow' }), 'clan.pet.gone');
  client.send('clanPetTakeRequest', { petId: tortoise.id });
  const taken = await updated(client, tortoise, ({ carriedBy }) => carriedBy);
  assert.deepEqual([taken.carriedBy, taken.ownerName, taken.effectiveStance], ['db-cleo', 'cleo', 'follow']);
  assert.equal(await refusal(client, 'clanPetTakeRequest', { petId: tortoise.id }), 'clan.pet.has_one');
  await control('player', { username: 'cleo', x: 40, y: -40 });
  await client.hear('clan_pet_positions_batch', ({ updates }) => updates.some(({ id, x, y }) => id === tortoise.id && Math.hypot(x - 40, y + 40) < 3));
  client.send('clanPetStanceRequest', { stance: 'aggressive' });
  await updated(client, tortoise, ({ stance }) => stance === 'aggressive');
  client.forget();
  client.send('clanPetPutRequest', {});
  await updated(client, tortoise, ({ carriedBy }) => !carriedBy);

  assert.equal(await refusal(client, 'clanPetTakeRequest', { petId: boar.id }), 'clan.pet.fallen');
  client.send('clanPetReviveRequest', { petId: boar.id });
  await updated(client, boar, ({ state, health, maxHealth }) => state === 'alive' && health === maxHealth);
  assert.equal(await refusal(client, 'clanPetReviveRequest', { petId: boar.id }), 'clan.pet.alive');
});

test('whoever leaves the clan leaves its pet to the others', async () => {
  const [{ client, pets: { tortoise } }, other] = [await member('ivo', 'Ibises'), await enter('jil')];
  await control('giveClan', { username: 'jil', name: 'Ibises' });
  client.send('clanPetTakeRequest', { petId: tortoise.id });
  await updated(client, tortoise, ({ carriedBy }) => carriedBy);
  assert.equal(await refusal(other, 'clanPetTakeRequest', { petId: tortoise.id }), 'clan.pet.away');
  await control('giveClan', { username: 'ivo', name: 'Jays', land: false });
  other.send('clanPetTakeRequest', { petId: tortoise.id });
  await updated(other, tortoise, ({ carriedBy }) => carriedBy === 'db-jil');
});

test('a foe\'s blows bring it down; it strikes back, and gets up after a while', async () => {
  await member('dora', 'Ducks');
  const client = await enter('emil');
  await control('player', { username: 'emil', level: 9 });
  client.send('shield_off', {});
  const { id } = await control('meetPet', { username: 'emil', type: 'tortoise', health: 100, effectType: 'poison', effectRate: 100 });
  const strike = () => client.send('clan_pet_damage', { id });
  await client.hear('safezone_state', ({ username, inside }) => username === 'emil' && !inside);
  client.forget();
  strike();
  const { damage, attackerUsername } = await client.hear('clan_pet_damaged');
  assert.deepEqual([attackerUsername, damage > 1], ['emil', true]);
  const blow = await client.hear('clan_pet_attack_hit', ({ targetUsername }) => targetUsername === 'emil');
  const hurt = await client.hear('playerTakenDamage', ({ username }) => username === 'emil');
  assert.deepEqual([hurt.attackerUsername, hurt.damage], ['', blow.damage]);
  assert.equal((await client.hear('status_effect_hit', ({ effect }) => effect === 'poison')).targetId, 'emil');
  while (!client.heard.some(({ type, payload }) => type === 'clan_pet_updated' && payload.state === 'dead_waiting')) {
    strike();
    await sleep(0.1);
  }
  const fallen = await updated(client, { id }, ({ state }) => state === 'dead_waiting');
  assert.ok(fallen.reviveAvailableAt > Date.now());
  client.forget();
  strike();
  await sleep(0.3);
  assert.ok(!client.heard.some(({ type }) => type === 'clan_pet_damaged'));
});

test('build mode lets them wait, and the sixth has no place', async () => {
  const { client, pets: { fox } } = await member('fay', 'Finches');
  for (let count = 4; count <= 6; count++) await control('givePet', { username: 'fay', type: 'owl', growth: 100 });
  const sixth = await client.hear('clan_pet_spawned', ({ slotIndex }) => slotIndex === 5);
  assert.equal(sixth.overflow, true);
  await control('clanLand', { username: 'fay', buildMode: true });
  await updated(client, fox, ({ buildWaiting }) => buildWaiting);
  await control('clanLand', { username: 'fay', buildMode: false });
  client.forget();
  await updated(client, fox, ({ buildWaiting }) => !buildWaiting);
});

test('a pet in the bag settles on the clan\'s land, and nowhere else', async () => {
  const { client } = await member('gus', 'Geese');
  const { id } = await control('givePet', { username: 'gus', type: 'owl', growth: 50, inBag: true });
  const { playerMounts } = await client.hear('load_player_mount', (message) => message.playerMounts.some((mount) => mount.id === id));
  assert.equal(playerMounts.find((mount) => mount.id === id).petType, 'owl');
  assert.equal(await refusal(client, 'petReleaseRequest', { petId: id }), 'clan.pet.not_here');
  await control('clanLand', { username: 'gus', at: 'main' });
  client.forget();
  client.send('petReleaseRequest', { petId: id });
  const settled = await client.hear('clan_pet_spawned', (pet) => pet.id === id);
  assert.deepEqual([settled.growth, settled.clanName], [50, 'Geese']);
  assert.ok(!(await client.hear('load_player_mount')).playerMounts.some((mount) => mount.id === id));
});

test('one that is taken along follows to another map after a while, and is seen there until then', async () => {
  const { client, pets: { tortoise } } = await member('hana', 'Herons');
  client.send('clanPetTakeRequest', { petId: tortoise.id });
  await updated(client, tortoise, ({ carriedBy }) => carriedBy);
  client.send('switchMapRequest', { mapId: 'map_highland' });
  await client.hear('switch_map_result', ({ success }) => success);
  client.leave();
  await sleep(0.2);
  await client.join('map_highland');
  const behind = await client.hear('clan_pet_spawned', ({ id }) => id === tortoise.id);
  assert.deepEqual([behind.remoteMap, behind.carriedBy], [true, 'db-hana']);
  const { mapId, farm, stat } = await client.hear('remote_map_chunk');
  assert.equal(mapId, 'map_meadow');
  assert.ok([farm, stat].every((chunks) => Object.values(chunks).some((chunk) => Object.keys(chunk).length > 0)));
  await client.hear('clan_pet_spawned', ({ id, remoteMap }) => id === tortoise.id && !remoteMap, 25);
});
