import assert from 'node:assert/strict';
import { test } from 'node:test';
import { control, enter } from '../tests/testServer.mjs';

test('deeds are counted, and gold falls double in a golden hour', async () => {
  const rosa = await enter('rosa');
  const { stats, milestones } = await rosa.hear('starter_stats');
  assert.deepEqual(stats, {});
  assert.ok(milestones.killMonster > 0);
  await control('golden', { seconds: 30 });
  const golden = await rosa.hear('golden_hour_state', ({ active }) => active);
  assert.equal(golden.multiplier, 2);
  assert.ok(golden.gold && golden.endAt > Date.now());
});

test('whoever gives up the shield is no newcomer any more, and is told at once', async () => {
  const rosa = await enter('brave_rosa');
  assert.equal((await rosa.hear('starter_stats')).isStarter, true);
  rosa.send('shield_off', {});
  await rosa.hear('starter_stats', ({ isStarter }) => !isStarter);
});
