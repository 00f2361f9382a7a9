import assert from 'node:assert/strict';
import { test } from 'node:test';
import { control, enter, sleep } from '../tests/testServer.mjs';

const away = { x: -10, y: 30 };  // from the village, where players are healed, and from all monsters

test('a blow hurts who stays on its mark, and nobody who left it', async () => {
  const anna = await enter('anna');
  await control('player', { username: 'anna', ...away });
  await control('cast', { username: 'anna', skill: 'rifts' });
  const { zones, zoneRadius, castId, telegraphMs } = await anna.hear('vfx_cast');
  assert.equal(zones.length, 5);
  const hit = await anna.hear('vfx_hit');
  assert.equal(hit.castId, castId);
  const { health, maxHealth, damage, attackerUsername } = await anna.hear('playerTakenDamage');
  assert.equal(damage, hit.victims[0].damage);
  assert.ok(Math.abs(maxHealth - damage - health) < 0.1);
  assert.equal(attackerUsername, '');
  assert.ok(!anna.heard.some(({ type }) => type === 'monster_attack_hit'));

  anna.forget();
  await control('cast', { username: 'anna', skill: 'thunderbolt' });
  const [zone] = (await anna.hear('vfx_cast')).zones;
  await control('player', { username: 'anna', x: zone.x, y: zone.y + zoneRadius });  // a circle on the ground is flat
  await sleep(telegraphMs / 1000 + 0.3);
  assert.ok(!anna.heard.some(({ type }) => type === 'vfx_hit'));
  anna.leave();
});

test('a strike stuns for a while, and a pool poisons every second', async () => {
  const ben = await enter('ben');
  await control('player', { username: 'ben', ...away });
  await control('cast', { username: 'ben', skill: 'thunderbolt' });
  const isStun = (active) => ({ effect, ...state }) => effect === 'stun' && state.active === active;
  assert.equal((await ben.hear('status_effect_state', isStun(true))).durationMs, 2000);
  await control('cast', { username: 'ben', skill: 'spring' });
  await ben.hear('status_effect_hit');
  ben.forget();
  const { health } = await ben.hear('status_effect_hit');
  assert.equal((await ben.hear('playerTakenDamage')).health, health);
  await ben.hear('status_effect_state', isStun(false));
  ben.leave();
});
