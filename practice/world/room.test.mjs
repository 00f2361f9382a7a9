// A visit from the first message to the last: what is told, who sees whom, and lines that fail.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import ws from 'ws';
import * as parts from '../parts.mjs';
import { request } from '../tests/testClient.mjs';
import { base, control, enter, sleep } from '../tests/testServer.mjs';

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
  await control('player', { username: 'ben', x: 5, y: 4 });
  await anna.hear('remotePlayerStop', ({ username, x, y }) => username === 'ben' && x === 5 && y === 4);

  const seat = ben.sessionId;
  await control('cut', { username: 'ben' });
  assert.equal(await ben.closed(), 1006);
  await new Promise((done) => { new ws(ben.address).on('close', done); });  // a stranger, who knows the session's id
  await ben.reconnect();
  ben.send('request_replay');
  const { profile } = await ben.hear('info');
  assert.deepEqual([ben.sessionId, profile.x, profile.y], [seat, 5, 4]);
  assert.ok(!anna.heard.some(({ type }) => type === 'onRemovePlayer'));
  anna.leave();
  ben.leave();
});

test('no seat is kept for whoever has deleted his account', async () => {
  const eve = await enter('eve');
  await control('cut', { username: 'eve' });
  await eve.closed();
  await request(base, 'DELETE', '/auth/account', { token: eve.token, body: { confirmUsername: 'eve' } });
  await eve.reconnect();
  assert.equal(await eve.closed(), 4011);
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
  await there.join('map_highland');  // as after a dead spot
  await there.hear('notify', ({ key }) => key === 'network.another_device');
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
  // Of a list only the length, and a list that repeats what it holds.
  for (const value of ['\xdd\x00\x10\x00\x00', '\x92\xd6\x69\x00\x00\x00\x01\x90\xd6\x70\x00\x00\x00\x01']) {
    const eve = await enter('eve');
    eve.socket.send(Buffer.from(`\x0d\xa4move${value}`, 'latin1'));
    eve.leave();
    assert.equal(await eve.closed(), 1006);
  }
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
