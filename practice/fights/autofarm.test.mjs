// Auto-farm walks by itself, some hours a day.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, sleep } from '../tests/testServer.mjs';

test('what was used of a day\'s time is back on the next', async () => {
  const faye = await enter('faye');
  const start = () => ask(faye, 'auto_farm_start', { config: {} }, 'auto_farm_state');
  const { dailySeconds } = await start();
  await sleep(1.2);
  assert.ok((await ask(faye, 'auto_farm_stop', {}, 'auto_farm_state')).secondsLeft < dailySeconds);
  faye.forget();
  await control('endDay', {});
  assert.equal((await faye.hear('auto_farm_state')).secondsLeft, dailySeconds);
  assert.equal((await start()).secondsLeft, dailySeconds);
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

// A player whom others may strike.
async function unshielded(username, place) {
  const client = await enter(username);
  await control('player', { username, ...place });
  client.send('shield_off', {});
  await client.hear('shield_expired', (told) => told.username === username);
  return client;
}

test('the auto-farm leads past a tree at which somebody stands whom the blade would strike', async () => {
  const hugo = await unshielded('hugo', { x: 40, y: -20 });
  const ines = await unshielded('ines', { x: 60, y: -20 });
  const firstTree = async () => {
    await control('player', { username: 'hugo', x: 40, y: -20 });
    hugo.forget();
    hugo.send('auto_farm_start', { config: { tiles: ['farmtile_wood'], radius: 10, sell: [], kill: [] } });
    await hugo.hear('auto_move', ({ moving }) => moving);
    return hugo.hear('auto_move', ({ moving }) => !moving, 10);
  };
  const { x, y } = await firstTree();
  await control('player', { username: 'ines', x, y });
  const next = await firstTree();
  assert.ok(Math.hypot(next.x - x, next.y - y) > 2);
  for (const client of [hugo, ines]) client.leave();
});
