// Who may log in, and what the name costs.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { request, TestClient } from '../tests/testClient.mjs';
import { base, enter, startServer, stopServer } from '../tests/testServer.mjs';

test('accounts: wrong passwords, names and their price, mailed codes; all of it outlives a restart', async () => {
  const auth = (token, path, body) => request(base, body ? 'POST' : 'GET', `/auth${path}`, { token, body });
  const carla = await TestClient.login(base, 'carla');
  const { token } = carla;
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
  const mailed = new Set();
  for (let time = 0; time < 15; ++time) {
    await auth('', '/forgot-password/send-code', { email: 'carla@example.org', newPassword: 'secret34' });
    mailed.add((await request(base, 'GET', '/controls/code?purpose=forgot&username=carla')).body.code);
  }
  assert.equal(mailed.size, 10, 'whoever guesses has so many tries');

  const reset = (email) => auth('', '/forgot-password/reset-with-code', { email, code: [...mailed].at(-1), newPassword: 'secret34' });
  assert.equal((await reset({ toString: '' })).status, 400);
  await carla.join();
  assert.equal((await reset('carla@example.org')).status, 200);
  await carla.hear('notify', ({ key }) => key === 'auth.password.change_success');
  assert.equal(await carla.closed(), 4011);
  assert.equal((await auth(token, '/account/info')).status, 401);
  const { token: fresh } = await TestClient.login(base, 'carla', 'secret34');
  await auth(fresh, '/settings/change-password', { currentPassword: 'secret34', newPassword: 'secret56' });

  assert.equal(await stopServer(), 0);
  await startServer();
  const { body } = await auth(fresh, '/account/info');
  assert.deepEqual([body.displayName, body.renameCount, body.emailVerified], ['Karla', 2, true]);
  assert.equal((await request(base, 'DELETE', '/auth/account', { token: fresh, body: { confirmUsername: 'carla' } })).status, 200);
  assert.equal((await auth(fresh, '/account/info')).status, 401);
});

test('others see a new name at once', async () => {
  const [dora, emil] = [await enter('dora'), await enter('emil')];
  emil.forget();
  await request(base, 'POST', '/auth/rename', { token: dora.token, body: { displayName: 'Dorothea' } });
  assert.equal((await emil.hear('onAddPlayer', ({ username }) => username === 'dora')).displayName, 'Dorothea');
});

// The last one: nobody on this machine can log in for a minute after it.
test('guessing a password comes to an end', async () => {
  const guess = () => request(base, 'POST', '/auth/login', { body: { username: 'nobody', password: 'secret12' } });
  // So many that a minute may end among them.
  const answers = await Promise.all(Array.from({ length: 250 }, guess));
  assert.deepEqual([...new Set(answers.map(({ status }) => status))].sort(), [401, 429]);
});
