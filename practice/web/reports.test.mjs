// Who reports somebody waits a little before the next report; what is no report costs no waiting.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { request, TestClient } from '../tests/testClient.mjs';
import { base } from '../tests/testServer.mjs';

test('reports', async () => {
  const [kim] = await Promise.all(['kim', 'leo'].map((name) => TestClient.login(base, name)));
  const report = async (targetUsername, reason, token = kim.token) => (
    await request(base, 'POST', '/report/player', { token, body: { targetUsername, reason } })).status;
  assert.equal(await report('leo', ' rude '), 400);
  assert.equal(await report('leo', 'x'.repeat(301)), 400);
  assert.equal(await report('nobody', 'He shouts.'), 400);
  assert.equal(await report('leo', 'He shouts.', ''), 401);
  assert.equal(await report('leo', 'He shouts.'), 200);
  assert.equal(await report('leo', 'He shouts.'), 429);
});
