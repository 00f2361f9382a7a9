// What the shop sells is charged and granted once, in the record that the room shows.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { request } from '../tests/testClient.mjs';
import { ask, base, control, enter, itemsOf } from '../tests/testServer.mjs';

const order = (client, path, body) => request(base, 'POST', path, { token: client.token, body: { playerId: 'db-iris', ...body } });
const buy = (client, shopItemId) => order(client, '/api/shop/purchase/red-diamond', { shopItemId });
const openBox = (client, boxKey, priceRedDiamond) => order(client, '/skin/open-box', { boxKey, priceRedDiamond });

const mealsOf = async (client) => (await itemsOf(client))
  .filter(({ itemType, evolved }) => itemType === 'food' && evolved === 4).reduce((sum, { quantity }) => sum + quantity, 0);
const skinsOf = async (client) => (await ask(client, 'load_player_skins', {}, 'player_skins')).skins;

test('things, boxes and the free snack', async () => {
  const iris = await enter('iris');
  const meals = await mealsOf(iris);
  const bought = await buy(iris, 'food');
  assert.deepEqual([bought.status, bought.body.newRedDiamondBalance, await mealsOf(iris)], [200, 960, meals + 5]);
  assert.equal((await buy(iris, 'snack')).body.newRedDiamondBalance, 960);
  assert.equal((await buy(iris, 'snack')).status, 409);
  const { shopItems } = (await request(base, 'GET', '/api/shop/items', { token: iris.token })).body;
  assert.deepEqual(shopItems.filter(({ isActive }) => !isActive).map(({ id }) => id), ['snack']);

  const { itemsReceived, newRedDiamondBalance } = (await buy(iris, 'box')).body;
  assert.equal(newRedDiamondBalance, 710);
  const { data } = (await openBox(iris, 'box-epic', 600)).body;
  assert.deepEqual((await skinsOf(iris)).slice(-2).map(({ id }) => id), [itemsReceived.skinId, data.id]);
  assert.equal((await openBox(iris, 'box-epic', 600)).status, 402);
  assert.equal((await openBox(iris, 'box-epic', 1)).status, 409);
  assert.equal((await openBox(iris, 'box-common', 100)).status, 200);
  assert.equal((await buy(iris, 'food')).status, 402);
  await control('player', { username: 'iris', red_diamond: 300 });
  const won = (await buy(iris, 'buildingBox')).body.itemsReceived;
  assert.ok(won.type === 'building_skin' && won.skinKey && won.buildingType);
  iris.leave();
});

test('nobody buys for another, and a lost answer does not undo what was bought', async () => {
  const jack = await enter('jack');
  assert.equal((await buy(jack, 'food')).status, 403);
  assert.equal((await request(base, 'POST', '/skin/open-box', { body: { playerId: 'db-jack' } })).status, 401);
  await control('loseAnswer', {});
  const meals = await mealsOf(jack);
  await assert.rejects(request(base, 'POST', '/api/shop/purchase/red-diamond', { token: jack.token, body: { playerId: 'db-jack', shopItemId: 'food' } }));
  assert.equal(await mealsOf(jack), meals + 5);
  jack.leave();
});
