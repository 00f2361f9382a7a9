import assert from 'node:assert/strict';
import { test } from 'node:test';
import { enter } from '../tests/testServer.mjs';

const countOf = (items) => items.reduce((sum, { quantity }) => sum + quantity, 0);

async function fall(username, mapId) {
  const traveller = await enter(username);
  traveller.send('switchMapRequest', { mapId });
  await traveller.hear('switch_map_result');
  const player = await enter(username);
  const { items } = await player.hear('load_player_items');
  player.forget();
  player.send('playerDeathRequest', {});
  const { entry } = await player.hear('log_new', ({ entry: { type } }) => type === 'death');
  return { player, before: countOf(items), lost: entry.args.lost };
}

test('who falls on a brutal map leaves a stack of the bag on the ground, and on a casual one nothing', async () => {
  const { player, before, lost: [{ t, q }] } = await fall('rosa', 'map_highland');
  const pile = await player.hear('ground_loot_spawned');
  assert.deepEqual([pile.itemType, pile.quantity, pile.droppedBy], [t, q, 'rosa']);
  const { items } = await player.hear('load_player_items');
  assert.equal(countOf(items), before - q);

  assert.equal((await fall('otto', 'map_lakeside')).lost, undefined);
});
