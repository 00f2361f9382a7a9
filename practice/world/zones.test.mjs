import { test } from 'node:test';
import { control, enter } from '../tests/testServer.mjs';

test('everybody on the map hears when a shield has run out', async () => {
  const [rosa, otto] = [await enter('rosa'), await enter('otto')];
  rosa.send('shield_off', {});
  await otto.hear('shield_expired', ({ username }) => username === 'rosa');
  await control('shield', { username: 'rosa', seconds: 0.5 });
  await otto.hear('shield_state', ({ username, active, starter }) => username === 'rosa' && active && !starter);
  await otto.hear('shield_expired', ({ username, reason }) => username === 'rosa' && reason === 'timeout');
  await rosa.hear('shield_expired', ({ reason }) => reason === 'timeout');
});
