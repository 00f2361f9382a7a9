// Boards show what players have really earned, and the schedule the clocks by which things run.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter } from '../tests/testServer.mjs';

const board = (client, type) => ask(client, 'get_leaderboard', { type }, 'leaderboard_result');

test('a board ranks everybody, also who is away; who has no clan has no rank among clans', async () => {
  const nora = await enter('nora');
  nora.leave();
  const otto = await enter('otto');
  const { players, myRank } = await board(otto, 'player');
  assert.deepEqual(players.map(({ rank }) => rank), [1, 2]);
  assert.equal(players[myRank - 1].username, 'otto');
  const { clans, myRank: clanRank } = await board(otto, 'clan');
  assert.deepEqual([clans, clanRank], [[], 0]);
});

test('the schedule tells of the golden hour and the invasion that are on', async () => {
  const pia = await enter('pia');
  pia.forget();  // a golden hour may be on by the clock
  await control('golden', { seconds: 200 });
  const { endAt } = await pia.hear('golden_hour_state', ({ active }) => active);
  await control('bosses', { type: 'invasion_boss' });
  const { monsterId } = await pia.hear('monster_spawned');
  const { entries } = await ask(pia, 'event_schedule_request', {}, 'event_schedule');
  const find = (wanted) => entries.find(({ kind }) => kind === wanted);
  assert.deepEqual([find('golden_hour').active, find('golden_hour').endAt], [true, endAt]);
  assert.deepEqual([find('invasion').key, find('invasion').alive, find('invasion').total], [monsterId, 1, 1]);
});

test('a map\'s own boss rises, and rests again', async () => {
  const pia = await enter('pia');
  await control('bosses', { type: 'boss' });
  const { instanceId } = await pia.hear('monster_spawned', ({ type }) => type === 'boss');
  await control('bosses', {});
  await pia.hear('monster_despawned', (gone) => gone.instanceId === instanceId);
});
