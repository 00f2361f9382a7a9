// Auto-farm has some hours a day.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, sleep } from './testServer.mjs';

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
