// Plays a round against a server of its own: node --test practice/test.mjs
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as parts from './parts.mjs';
import { request, TestClient } from './testClient.mjs';
import { base, control, enter, sleep, startServer, stopServer } from './testServer.mjs';

// Puts the player right before a new monster and bumps into it. Returns its id.
async function provoke(client, username, monster) {
  const { ids: [id] } = await control('spawn', { username, monster });
  const { x, y } = await client.hear('monster_spawned', ({ instanceId }) => instanceId === id);
  await control('player', { username, x: x - 1, y });
  client.send('monster_combat_trigger', { instanceId: id });
  return id;
}

test('the pages that the game opens in the browser are there, in its language', async () => {
  for (const name of ['privacy', 'terms', 'news', 'community']) {
    const page = await fetch(`${base}/${name}`, { headers: { 'accept-language': 'vi' } });
    assert.ok(page.ok && (await page.text()).includes('lang="vi"'), name);
  }
});

test('no two parts answer the same message', () => {
  const types = Object.values(parts).flatMap((part) => Object.keys(part.answers ?? {}));
  assert.deepEqual(types.filter((type, index) => types.indexOf(type) !== index), []);
});

test('a newcomer is told everything in order, and again on request', async () => {
  const anna = await enter('anna');
  const expected = ['info', 'safezone_list', 'chunkData', 'staticChunkData', 'monsters_batch', 'load_complete'];
  const order = () => anna.heard.map(({ type }) => type).filter((type) => expected.includes(type));
  assert.deepEqual(order(), expected);
  assert.ok((await anna.hear('info')).safeZone.inside);
  assert.equal(anna.heard.filter(({ type }) => type === 'loading_progress').length, 9);
  anna.forget();
  anna.send('request_replay');
  await anna.hear('load_complete');
  assert.deepEqual(order(), expected);
  anna.leave();
  assert.equal(await anna.closed(), 4000);
});

test('players see each other move, and a lost connection finds its seat again', async () => {
  const [anna, ben] = [await enter('anna'), await enter('ben')];
  await anna.hear('onAddPlayer', ({ username }) => username === 'ben');
  await anna.hear('safezone_state', ({ username, inside }) => username === 'ben' && inside);

  ben.send('move', { positionX: 0, positionY: 0, directionX: 0, directionY: -1, speedFactor: 0, deltaTime: 0 });
  ben.send('move', { positionX: 3, positionY: 4, directionX: 1, directionY: 0, speedFactor: 1, deltaTime: 0.05, clientTime: 1000 });
  const move = await anna.hear('remotePlayerMove');
  assert.deepEqual([move.username, move.x, move.y, move.clientTime], ['ben', 3, 4, 1000]);
  anna.send('client_caps', { mvb: 1 });
  ben.send('move', { positionX: 4, positionY: 4, directionX: 1, directionY: 0, speedFactor: 1, deltaTime: 0.05, clientTime: 1050 });
  assert.deepEqual((await anna.hear('mvb')).m[0].slice(0, 3), ['ben', 4, 4]);

  const seat = ben.sessionId;
  await control('cut', { username: 'ben' });
  assert.equal(await ben.closed(), 1006);
  await ben.reconnect();
  ben.send('request_replay');
  const { profile } = await ben.hear('info');
  assert.deepEqual([ben.sessionId, profile.x, profile.y], [seat, 4, 4]);
  assert.ok(!anna.heard.some(({ type }) => type === 'onRemovePlayer'));
  anna.leave();
  ben.leave();
});

test('a tree breaks, leaves wood, and hits from afar do nothing', async () => {
  const anna = await enter('anna');
  const { chunks } = await anna.hear('chunkData');
  const tree = Object.values(chunks).flatMap(Object.values).find(({ type }) => type === 'farmtile_wood');
  await control('player', { username: 'anna', x: tree.x + 20, y: tree.y });
  anna.send('attackTileRequest', { farmTileId: tree.id });
  await control('player', { username: 'anna', x: tree.x, y: tree.y });
  for (let hit = 0; hit < tree.health; hit++) {
    anna.send('attackTileRequest', { farmTileId: tree.id });
    await anna.hear('update_farm_tile', ({ health }) => health === tree.health - hit - 1);
    await sleep(0.1);
  }
  assert.equal(anna.heard.filter(({ type }) => type === 'update_farm_tile').length, tree.health);
  const { items } = await anna.hear('lootDropItem');
  assert.ok(items.some(({ itemType, quantity }) => itemType === 'wood' && quantity > 0));
  anna.leave();
});

test('monsters fight back, death keeps until a respawn in the town', async () => {
  const anna = await enter('anna');
  await control('player', { username: 'anna', x: 40, y: -8 });
  const slime = await provoke(anna, 'anna', 'slime');
  await anna.hear('monster_attack_hit', ({ instanceId }) => instanceId === slime, 10);
  const striking = anna.heard.flatMap(({ type, payload }) => (type === 'monster_positions_batch' ? payload.updates : []))
    .filter(({ instanceId }) => instanceId === slime);
  assert.equal(striking.at(-1).state, 'attack');
  while (!anna.heard.some(({ type, payload }) => type === 'monster_died' && payload.instanceId === slime)) {
    anna.send('monster_damage', { instanceId: slime });
    await sleep(0.15);
  }

  await control('player', { username: 'anna', health: 1 });
  await provoke(anna, 'anna', 'golem');
  await anna.hear('playerDeath', undefined, 10);
  anna.send('respawnRequest', { username: 'anna', respawnPoint: 'clanZone' });
  await anna.hear('respawn_denied');
  anna.forget();
  anna.send('request_replay');
  assert.equal((await anna.hear('info')).profile.health, 0);
  anna.send('respawnRequest', { username: 'anna', respawnPoint: 'mainTown' });
  const { health, maxHealth } = await anna.hear('respawnResult');
  assert.equal(health, maxHealth);
  anna.leave();
});

test('two share a victory; gifts are found in the bag', async () => {
  const [dora, emil] = [await enter('dora'), await enter('emil')];
  for (const username of ['dora', 'emil']) await control('player', { username, x: 40, y: -8, level: 4 });
  const { ids: [golem] } = await control('spawn', { username: 'dora', monster: 'golem' });
  const { x, y } = await dora.hear('monster_spawned', ({ instanceId }) => instanceId === golem);
  while (!dora.heard.some(({ type, payload }) => type === 'monster_died' && payload.instanceId === golem)) {
    for (const [username, client] of [['dora', dora], ['emil', emil]]) {
      await control('player', { username, x, y, health: 999 });
      client.send('monster_damage', { instanceId: golem });
    }
    await sleep(0.1);
  }

  for (const client of [dora, emil]) {
    client.send('redeem_giftcode', { code: 'welcome' });
    await client.hear('lootDropItem', ({ items }) => items.some(({ itemType, evolved }) => itemType === 'weapon' && evolved === 3));
    await client.hear('info', ({ profile }) => profile.experience > 10 && profile.experience < 50);
  }
  dora.send('redeem_giftcode', { code: 'friends' });
  await dora.hear('load_player_mount', ({ playerMounts }) => playerMounts.some(({ mount }) => mount.type === 'unicorn'));
  dora.leave();
  emil.leave();
});

test('the auto-farm walks to a tree by itself and stops on request', async () => {
  const anna = await enter('anna');
  anna.send('auto_farm_start', { config: { tiles: ['farmtile_wood'], radius: 40, sell: [], kill: [] } });
  await anna.hear('auto_farm_state', ({ active }) => active);
  await anna.hear('auto_move', ({ moving }) => moving);
  const { x, y } = await anna.hear('auto_move', ({ moving }) => !moving, 15);
  const trees = anna.heard.flatMap(({ type, payload }) => (type === 'chunkData' ? Object.values(payload.chunks).flatMap(Object.values) : []));
  assert.ok(trees.some((tree) => tree.type === 'farmtile_wood' && Math.hypot(tree.x - x, tree.y - y) < 0.75), 'it stands beside one');
  anna.forget();
  anna.send('auto_farm_stop', null);
  await anna.hear('auto_farm_state', ({ active, secondsLeft }) => !active && secondsLeft < 18000);
  anna.leave();
});

test('a journey to the other map, and another device takes the seat', async () => {
  const anna = await enter('anna');
  anna.send('switchMapRequest', { mapId: 'map_highland' });
  assert.equal((await anna.hear('switch_map_result')).success, true);
  anna.leave();
  await anna.closed();
  const there = await enter('anna', 'map_highland');
  const { profile, map } = await there.hear('info');
  assert.deepEqual([profile.locationId, map.id], ['map_highland', 'map_highland']);
  const second = await enter('anna', 'map_highland');
  assert.equal(await there.closed(), 4011);
  second.send('switchMapRequest', { mapId: 'map_meadow' });
  await second.hear('switch_map_result', ({ success }) => success);
  second.leave();
});

test('a silent network closes nothing; late messages keep their order', async () => {
  const anna = await enter('anna');
  const pings = () => anna.heard.filter(({ type }) => type === 'ping').map(({ payload }) => payload).join('');
  await control('silence', { username: 'anna', on: true });
  for (let number = 0; number < 5; number++) await control('push', { username: 'anna', type: 'ping', payload: String(number) });
  await sleep(0.3);
  assert.deepEqual([pings(), anna.closeCode], ['', null]);
  await control('silence', { username: 'anna', on: false });
  await anna.hear('ping', (text) => text === '4');
  assert.equal(pings(), '01234');
  await control('refuseSeat', { on: true, code: 503, text: 'full' });
  await assert.rejects(enter('ben'), /503: full/);
  await control('refuseSeat', { on: false });
  await control('close', { username: 'anna', code: 4503 });
  assert.equal(await anna.closed(), 4503);
});

test('accounts: wrong passwords, names and their price, mailed codes; all of it outlives a restart', async () => {
  const auth = (token, path, body) => request(base, body ? 'POST' : 'GET', `/auth${path}`, { token, body });
  const { token } = await TestClient.login(base, 'carla');
  assert.equal((await auth('', '/login', { username: 'carla', password: 'wrong12' })).status, 401);
  assert.equal((await auth('', '/register', { username: 'CARLA', password: 'secret12' })).status, 409);
  assert.equal((await auth('', '/account/info')).status, 401);

  assert.equal((await auth(token, '/rename', { displayName: 'Carlotta' })).body.costPaid, 0);
  const second = await auth(token, '/rename', { displayName: 'Karla' });
  assert.deepEqual([second.body.costPaid, second.body.redDiamond], [100, 900]);
  await auth(token, '/settings/send-email-verify-code', { email: 'carla@example.org' });
  assert.equal((await auth(token, '/settings/verify-email-code', { code: 'no' })).status, 400);
  const { body: { code } } = await request(base, 'GET', '/controls/code?purpose=verify&username=carla');
  assert.equal((await auth(token, '/settings/verify-email-code', { code })).body.email, 'carla@example.org');

  assert.equal(await stopServer(), 0);
  await startServer();
  const { body } = await auth(token, '/account/info');
  assert.deepEqual([body.displayName, body.renameCount, body.emailVerified], ['Karla', 2, true]);
  assert.equal((await request(base, 'DELETE', '/auth/account', { token, body: { confirmUsername: 'carla' } })).status, 200);
  assert.equal((await auth(token, '/account/info')).status, 401);
});

test('who comes to a map that was empty hears of no old moves', async () => {
  const anna = await enter('anna', 'map_lakeside');
  anna.send('move', { positionX: 3, positionY: 4, directionX: 1, directionY: 0, speedFactor: 1, deltaTime: 0.05, clientTime: 1000 });
  anna.leave();
  await sleep(0.3);
  const ben = await enter('ben', 'map_lakeside');
  await sleep(0.3);
  assert.ok(!ben.heard.some(({ type }) => type === 'remotePlayerMove'));
  ben.leave();
});

test('what one player can make the server do and keep has limits', async () => {
  const anna = await enter('anna');
  const room = await request(base, 'POST', '/matchmake/create/my_room', { body: { token: anna.token } });
  assert.notEqual(room.status, 200);
  anna.send('auto_farm_config', { config: { tiles: Array(2000).fill('farmtile'), radius: 1e9, sell: ['weapon'], kill: 'slime' } });
  const { config } = await anna.hear('auto_farm_state', (state) => state.config.tiles[0] === 'farmtile');
  assert.deepEqual(config, { tiles: ['farmtile'], sell: [], kill: [], radius: 100 });
  anna.leave();
});

test('every kind of message has a sample that can be sent', async () => {
  const anna = await enter('anna');
  anna.forget();
  const { types } = await control('sample', { username: 'anna' });
  await anna.hear(types.at(-1));
  assert.deepEqual(types.filter((type) => !anna.heard.some((message) => message.type === type)), []);
  anna.leave();
});

// The last one: nobody on this machine can log in for a minute after it.
test('guessing a password comes to an end', async () => {
  const guess = () => request(base, 'POST', '/auth/login', { body: { username: 'nobody', password: 'secret12' } });
  // So many that a minute may end among them.
  const answers = await Promise.all(Array.from({ length: 250 }, guess));
  assert.deepEqual([...new Set(answers.map(({ status }) => status))].sort(), [401, 429]);
});
