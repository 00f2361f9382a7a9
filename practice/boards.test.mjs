// Boards show what players have really earned, and the schedule the clocks by which things run.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { control, enter } from './testServer.mjs';

async function board(client, type) {
  client.forget();
  client.send('get_leaderboard', { type });
  return client.hear('leaderboard_result');
}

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

test('the schedule tells of the golden hour and the invasion that are on; the next invasion has fresh bosses', async () => {
  const pia = await enter('pia');
  pia.forget();  // a golden hour may be on by the clock
  await control('golden', { seconds: 200 });
  const { endAt } = await pia.hear('golden_hour_state', ({ active }) => active);
  pia.send('event_schedule_request', {});
  const { entries } = await pia.hear('event_schedule');
  const find = (wanted) => entries.find(({ kind }) => kind === wanted);
  assert.deepEqual([find('golden_hour').active, find('golden_hour').endAt], [true, endAt]);
  assert.deepEqual([find('invasion').alive, find('invasion').total], [1, 1]);
  pia.forget();
  await control('invade', {});
  await pia.hear('monster_despawned');
  await pia.hear('monster_spawned', ({ monsterId }) => monsterId === find('invasion').key);
});
