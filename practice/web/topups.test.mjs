// What the store was paid is credited once, to its payer, and isn't sold again before it is confirmed.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { request } from '../tests/testClient.mjs';
import { base, control, enter, startServer, stopServer } from '../tests/testServer.mjs';

test('a payment outlives a lost answer and a new start of everything', async () => {
  let kim = await enter('kim');
  const ask = (path, body) => request(base, body ? 'POST' : 'GET', path, { token: kim.token, body });
  const redeem = (receipt, iapPackageId = 'pouch', playerId = 'db-kim') => ask('/api/shop/purchase/iap', { playerId, iapPackageId, receipt, store: 'google' });
  const pay = () => ask('/store/pay', { productId: 'red_diamonds_500' });
  const unconfirmed = async () => (await ask('/store/unconfirmed')).body.purchases;

  const { transactionId } = (await pay()).body;
  assert.equal((await pay()).status, 409, 'it is still unconfirmed');
  const [{ receipt }] = await unconfirmed();
  for (const wrong of [redeem(''), redeem('made up'), redeem(receipt, 'chest')]) assert.equal((await wrong).status, 400);
  assert.equal((await redeem(receipt, 'pouch', 'db-lea')).status, 403);

  await control('loseAnswer', {});
  await assert.rejects(redeem(receipt));
  kim.leave();
  await stopServer();
  await startServer();
  kim = await enter('kim');
  assert.equal((await unconfirmed())[0].transactionId, transactionId);
  const { alreadyProcessed, newRedDiamondBalance } = (await redeem(receipt)).body;
  assert.deepEqual([alreadyProcessed, newRedDiamondBalance], [true, 1550]);

  assert.equal((await ask('/store/confirm', { transactionId })).status, 200);
  assert.deepEqual(await unconfirmed(), []);
  assert.equal((await pay()).status, 200);

  // Whoever takes the name of a deleted account gets nothing that was paid for that.
  await request(base, 'DELETE', '/auth/account', { token: kim.token, body: { confirmUsername: 'kim' } });
  kim = await enter('kim');
  assert.deepEqual(await unconfirmed(), []);
  kim.leave();
});
