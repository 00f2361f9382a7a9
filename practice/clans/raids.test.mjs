// Raids on clans' land: what falls, what answers, and what comes after.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { step } from './raids.mjs';
import { ask, control, enter, sleep } from '../tests/testServer.mjs';

// Two clans, and a raider before the first one's storage.
async function prepare(owner, raider, options = {}) {
  const [home, foe] = [await enter(owner), await enter(raider)];
  await control('giveClan', { username: owner, name: `Of.${owner}` });
  await control('giveClan', { username: raider, name: `Of.${raider}`, land: false });
  const land = await control('clanLand', { username: raider, clan: `Of.${owner}`, at: 'storage', ...options });
  return { home, foe, ...land };
}

test('strangers strike a building down; then the land is shielded, and its clan may repair', async () => {
  const { home, foe, id } = await prepare('ada', 'bob');
  home.send('clan_object_damage', { id });  // their own
  const { damage, attackerUsername } = await ask(foe, 'clan_object_damage', { id }, 'clan_object_damaged');
  assert.ok(damage > 0 && attackerUsername === 'bob');
  await control('building', { username: 'ada', type: 'storage', health: 1 });
  await sleep(0.1);
  const { decayAt } = await ask(foe, 'clan_object_damage', { id }, 'clan_object_collapsed');
  assert.ok(decayAt > Date.now());
  await foe.hear('starter_stats', ({ stats }) => stats.killBuilding === 1);
  assert.ok((await home.hear('clan_zone_shield')).until > Date.now());

  const { id: garden } = await control('building', { username: 'ada', type: 'garden' });
  await control('clanLand', { username: 'bob', clan: 'Of.ada', at: 'garden', buildMode: true });
  foe.forget();
  foe.send('clan_object_damage', { id: garden });
  await sleep(0.3);
  assert.ok(!foe.heard.some(({ type }) => type === 'clan_object_damaged'));

  for (const type of ['wood', 'iron']) await control('give', { username: 'ada', type, quantity: 50, count: 2 });
  const { health, maxHealth } = await ask(home, 'clanRepairObjectRequest', { objectId: id }, 'clan_object_restored');
  assert.equal(health, maxHealth);
});

test('what nobody repairs is lost, and with the main building the land', async () => {
  const { home } = await prepare('cleo', 'dan');
  home.forget();
  await control('building', { username: 'cleo', type: 'storage', health: 0, decaySeconds: 0 });
  await home.hear('clan_object_destroyed');
  await control('building', { username: 'cleo', type: 'main', health: 0, decaySeconds: 0 });
  await home.hear('clanzone_removed');
  assert.equal((await ask(home, 'getPlayerClan', {}, 'clan_info')).clan.hasZone, false);
});

test('a turret hits strangers where its bolt lands, and a camp heals its own', async () => {
  const { home, foe, zone } = await prepare('emil', 'fay', { add: ['ballista', 'medical'], at: 'ballista' });
  await control('clanLand', { username: 'emil', at: 'medical' });
  await control('player', { username: 'emil', health: 10 });
  assert.ok((await home.hear('clan_heal')).health > 10);
  await sleep(8);  // a newcomer is still looking round
  foe.send('shield_off', {});
  const { id, flightMs, rangeRadius } = await foe.hear('clan_turret_fire');
  const firedAt = Date.now();
  assert.ok(rangeRadius > 0 && zone.objects.some((building) => building.id === id && building.type === 'ballista'));
  const { targetUsername, damage } = await foe.hear('clan_turret_hit');
  assert.ok(Date.now() - firedAt >= flightMs - 60);
  const taken = await foe.hear('playerTakenDamage');
  assert.deepEqual([targetUsername, taken.username, taken.damage, taken.attackerUsername], ['fay', 'fay', damage, '']);
});

test('bots raid a clan that has turrets, now and then, while its people are there to hear of it', () => {
  const map = { id: 'meadow' }, turret = { type: 'ballista', state: 'alive', decayAt: 0 };
  const clans = [
    { id: 'owls', name: 'Owls', members: [{ username: 'ann' }], zone: { mapId: 'meadow', objects: [turret], raidShieldUntil: 0 } },
    { id: 'oak', name: 'Oak', members: [{ username: 'bot.mira' }], zone: null },
  ];
  const world = { store: { shared: { clans } }, maps: new Map([['meadow', map]]), players: new Map() };
  const heard = [], struck = [];
  world.bots = [{ player: { world, map, username: 'bot.mira', record: {} }, raid: (building) => struck.push(building) }];
  const play = (minutes) => step(world, map, minutes * 60_000);
  [0, 60].forEach(play);
  world.players.set('ann', { client: {}, map, send: (type, { key, args }) => heard.push(key, ...args) });
  [61, 68].forEach(play);
  assert.deepEqual([struck, heard], [[], []]);
  play(77);
  assert.deepEqual([struck, heard], [[turret], ['clan.zone.raiders', 'Oak']]);
});
