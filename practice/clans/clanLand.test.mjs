// Clans' land: who may claim, build, upgrade, repair and tear down, at what price, and what the others see of it.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as land from './clanLand.mjs';
import * as garden from './garden.mjs';
import { ask, control, enter, give, startServer, stopServer } from '../tests/testServer.mjs';

const clanIdOf = async (client) => (await ask(client, 'getPlayerClan', {}, 'clan_info')).clan.id;
const refusal = async (client, type, request = {}) => (await ask(client, type, request, 'notify')).key;
const quote = (client, action, objectId = '') => ask(client, 'clanCostQuoteRequest', { action, objectId }, 'clan_cost_quote');

// All that building costs, for a while.
async function supply(username) {
  for (const type of ['wood', 'material', 'iron']) await give(username, { type, quantity: 50, count: 12 });
}

// In sight and in reach of its door, never inside.
const isBefore = (building, { x, y }) => y < building.y - 0.3 && Math.hypot(x - building.x, y - building.y) < 1;

test('a leader with materials founds land off the village, and the wild makes room for it', async () => {
  const [ada, bob] = [await enter('ada'), await enter('bob')];
  assert.ok((await ada.hear('clanzone_list')).zones.every(({ clanName }) => clanName !== 'Foxes'));
  await control('giveClan', { username: 'ada', name: 'Foxes', land: false });
  await control('giveClan', { username: 'bob', name: 'Foxes', land: false });
  const found = (client) => ask(client, 'clanBuildZoneRequest', {}, 'clanzone_result');
  assert.equal((await found(bob)).code, 'rank');
  await control('player', { username: 'ada', x: 0, y: 0 });
  assert.equal((await found(ada)).code, 'near_village');
  await control('player', { username: 'ada', x: -30, y: 30 });
  assert.equal((await found(ada)).code, 'not_enough');
  assert.equal((await quote(ada, 'create_zone')).canAfford, false);
  await supply('ada');
  for (const client of [ada, bob]) client.forget();
  assert.deepEqual([(await quote(ada, 'create_zone')).canAfford, (await found(ada)).ok], [true, true]);
  const { centerX, centerY, size, objects } = await bob.hear('clanzone_upsert');
  assert.deepEqual([centerX, centerY, objects.map(({ type }) => type)], [-30, 30, ['main']]);
  assert.ok(isBefore(objects[0], await ada.hear('update_player_position')));
  const { ids } = await bob.hear('clanzone_hide_objects');
  await control('player', { username: 'bob', x: -30, y: 30 });
  const { chunks } = await bob.hear('staticChunkData');
  const shown = Object.values(chunks).flatMap((chunk) => Object.values(chunk));
  assert.ok(shown.length > 0 && shown.every(({ id, x, y }) => !ids.includes(id) && Math.max(Math.abs(x + 30), Math.abs(y - 30)) > size / 2));

  // Given up, it grows over again.
  bob.forget();
  assert.equal((await ask(ada, 'clanDeleteZoneRequest', {}, 'clanzone_result')).ok, true);
  await bob.hear('clanzone_removed');
  const back = Object.values((await bob.hear('staticChunkData')).chunks).flatMap((chunk) => Object.keys(chunk));
  assert.ok(ids.some((id) => back.includes(id)));
});

test('building takes rank, build mode, materials and room, and can be undone', async () => {
  const [cleo, dan] = [await enter('cleo'), await enter('dan')];
  for (const username of ['cleo', 'dan']) await control('giveClan', { username, name: 'Owls' });
  const { id: main, zone } = await control('clanLand', { username: 'cleo', at: 'main' });
  const build = { type: 'ballista' };
  assert.equal(await refusal(dan, 'clanBuildModeRequest', { enabled: true }), 'clan.zone.rank');
  assert.equal(await refusal(cleo, 'clanBuildObjectRequest', build), 'clan.zone.no_build_mode');
  const { buildMode, nextToggleAt } = await ask(cleo, 'clanBuildModeRequest', { enabled: true }, 'clan_build_mode');
  assert.ok(buildMode && nextToggleAt > Date.now());
  assert.equal(await refusal(cleo, 'clanBuildModeRequest', { enabled: false }), 'clan.zone.locked');
  assert.equal(await refusal(cleo, 'clanBuildObjectRequest', build), 'msg.clan_zone.not_enough');
  await supply('cleo');
  assert.equal(await refusal(cleo, 'clanBuildObjectRequest', { type: 'main' }), 'clan.zone.unknown');
  const { clanId, object } = await ask(cleo, 'clanBuildObjectRequest', build, 'clan_object_added');
  assert.deepEqual([clanId, object.type, object.justBuilt, object.health], [await clanIdOf(cleo), 'ballista', true, object.maxHealth]);
  assert.ok(zone.objects.every(({ x, y }) => Math.hypot(x - object.x, y - object.y) > 0.5));
  assert.equal(await refusal(cleo, 'clanDeleteObjectRequest', { objectId: main }), 'clan.zone.main_stays');

  const { level, lines } = await quote(cleo, 'upgrade', object.id);
  assert.deepEqual([level, lines.every(({ have, quantity }) => have >= quantity)], [2, true]);
  const { object: better } = await ask(cleo, 'clanUpgradeObjectRequest', { type: 'ballista', objectId: object.id }, 'clan_object_upgraded');
  assert.ok(better.level === 2 && better.upgradeRate > 0 && better.maxHealth > object.maxHealth && better.range > object.range);
  assert.equal((await ask(cleo, 'clanExpandZoneStepRequest', {}, 'clanzone_upsert')).size, zone.size + 2);
  assert.equal((await quote(cleo, 'repair', object.id)).message, 'clan.zone.whole');
  const spare = async () => Object.fromEntries((await quote(cleo, 'upgrade', main)).lines.map(({ itemType, have }) => [itemType, have]));
  const { wood, iron } = await spare();
  assert.equal((await ask(cleo, 'clanDeleteObjectRequest', { objectId: object.id }, 'clan_object_destroyed')).id, object.id);
  const { wood: woodAgain, iron: ironAgain } = await spare();
  assert.deepEqual([woodAgain - wood, ironAgain - iron], [80, 40], 'what it cost comes back');
});

test('whoever was quoted what another has paid meanwhile pays nothing', async () => {
  const officers = [await enter('fay'), await enter('finn')];
  for (const username of ['fay', 'finn']) await control('giveClan', { username, name: 'Martens', rank: 'leader' });
  const { id: objectId } = await control('clanLand', { username: 'fay', at: 'main', buildMode: true });
  for (const username of ['fay', 'finn']) await supply(username);
  const [fay, finn] = officers;
  const upgrade = { type: 'main', objectId };
  for (const officer of officers) assert.equal((await quote(officer, 'upgrade', objectId)).level, 2);
  assert.equal((await ask(fay, 'clanUpgradeObjectRequest', upgrade, 'clan_object_upgraded')).object.level, 2);
  finn.forget();
  assert.equal(await refusal(finn, 'clanUpgradeObjectRequest', upgrade), 'clan.zone.changed');
  assert.equal((await quote(finn, 'upgrade', objectId)).level, 3);
  assert.equal((await ask(finn, 'clanUpgradeObjectRequest', upgrade, 'clan_object_upgraded')).object.level, 3);
});

test('land outlives the server, and its people rise again there', async () => {
  await enter('emil');
  await control('giveClan', { username: 'emil', name: 'Herons' });
  await stopServer();
  await startServer();
  const emil = await enter('emil');
  const { objects } = (await emil.hear('clanzone_list')).zones.find(({ clanName }) => clanName === 'Herons');
  assert.deepEqual(objects.map(({ type }) => type).sort(), ['garden', 'main', 'storage']);
  await control('player', { username: 'emil', health: 0 });
  const hall = objects.find(({ type }) => type === 'main');
  assert.ok(isBefore(hall, await ask(emil, 'respawnRequest', { username: 'emil', respawnPoint: 'clanZone' }, 'respawnResult')));

  // From another map they travel there, and lie where they fell until then.
  emil.send('shield_off', {});
  await ask(emil, 'switchMapRequest', { mapId: 'map_highland' }, 'switch_map_result');
  emil.leave();
  await emil.closed();
  await emil.join('map_highland');
  await control('player', { username: 'emil', health: 0 });
  const { mapId } = await ask(emil, 'respawnRequest', { username: 'emil', respawnPoint: 'clanZone' }, 'switch_map_result');
  assert.equal((await ask(emil, 'request_replay', undefined, 'info')).profile.health, 0);
  emil.leave();
  await emil.closed();
  await emil.join(mapId);
  const { profile, map } = await emil.hear('info');
  assert.deepEqual([map.id, profile.health], ['map_meadow', profile.maxHealth]);
  assert.ok(isBefore(hall, profile));
  assert.equal((await emil.hear('shield_state', ({ username }) => username === 'emil')).active, true);
});

test('a night without players takes nothing from a clan', () => {
  const now = Date.now(), hour = 3600 * 1000;
  const hall = { type: 'main', level: 1, upgradeRate: 0, decayAt: 0 }, ruin = { ...hall, type: 'storage', decayAt: now - 7 * hour };
  const [ripe, withered] = [now - 7 * hour, now - 9 * hour].map((witherAt) => ({ witherAt }));
  const bed = { ...hall, type: 'garden', garden: { plots: [ripe, withered] } };
  const zone = { mapId: 'meadow', playedAt: now - 8 * hour, eatenAt: now - 8 * hour, upkeepDecayAt: 0, objects: [hall, ruin, bed] };
  const world = { store: { shared: { clans: { owls: { id: 'owls', name: 'Owls', zone } } } }, maps: new Map(), tell() {} };
  for (const { wake } of [land, garden]) wake(world, { id: 'meadow' }, now);
  assert.deepEqual([zone.eatenAt, zone.upkeepDecayAt, hall.decayAt, ruin.decayAt], [now, 0, 0, now + hour]);
  assert.deepEqual([ripe.witherAt, withered.witherAt], [now + hour, now - 9 * hour]);
});
