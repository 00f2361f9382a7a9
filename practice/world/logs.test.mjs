import assert from 'node:assert/strict';
import { test } from 'node:test';
import { control, enter } from '../tests/testServer.mjs';

test('a deed writes its line at once, and it is still there at the next login', async () => {
  const ann = await enter('ann');
  const { items } = await ann.hear('load_player_items');
  const ropes = items.find(({ itemType }) => itemType === 'rope');
  ann.send('sell_item', { itemId: ropes.id, quantity: 2 });
  const { scope, entry } = await ann.hear('log_new');
  assert.equal(scope, 'player');
  assert.equal(entry.type, 'sell');
  assert.deepEqual(entry.args.items, [{ t: 'rope', e: 0, q: 2 }]);

  const again = await enter('ann');
  again.send('logs_request', { scope: 'player' });
  assert.deepEqual((await again.hear('logs_list')).entries, [entry]);
});

test('a log keeps the newest lines', async () => {
  const rosa = await enter('rosa');
  await control('logs', { username: 'rosa', of: 'player' });
  await control('logs', { username: 'rosa', of: 'clan' });
  rosa.send('logs_request', { scope: 'player' });
  const { entries } = await rosa.hear('logs_list');
  assert.equal(entries.length, 50);
  assert.equal(entries[0].type, 'zone_lost');
});
