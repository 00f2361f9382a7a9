// Players and others sell to each other.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter } from '../tests/testServer.mjs';

const browse = (client, offset = 0) => ask(client, 'market_browse', { type: '', limit: 20, offset }, 'market_browse_result');
const buy = (client, listingId) => ask(client, 'market_buy', { listingId }, 'market_buy_result');
const diamondsOf = async (client) => (await client.hear('info')).profile.red_diamond;

test('the only listing of the last page is bought; who comes too late is told so', async () => {
  const finn = await enter('finn');
  assert.ok(await browse(finn).then(({ total, waiting }) => total > 0 && waiting === 0), 'all can be bought at once');
  await control('market', { outfit: 1, item: 20 });
  const { total, listings } = await browse(finn, 20);
  assert.deepEqual([total, listings.length, listings[0].outfitSlots.length], [21, 1, 5]);
  await control('player', { username: 'finn', red_diamond: listings[0].price + 4 });
  assert.equal((await buy(finn, listings[0].id)).success, true);
  assert.deepEqual((await finn.hear('player_outfits')).outfits.at(-1).slots, listings[0].outfitSlots);
  assert.equal(await diamondsOf(finn), 4);
  assert.equal((await buy(finn, listings[0].id)).success, false);
  assert.equal((await finn.hear('notify')).key, 'msg.market.gone');
  finn.leave();
});

test('a mount goes from one player to another, and others buy the rest, also while its owner is away', async () => {
  const [gina, hugo] = [await enter('gina'), await enter('hugo')];
  await control('market', {});
  const [horse, wolf] = (await gina.hear('load_player_mount')).playerMounts.map(({ id }) => id);
  for (const playerMountId of [horse, wolf]) {
    const request = { type: 'mount', price: 100, playerItemId: '', playerMountId, playerOutfitId: '' };
    assert.equal((await ask(gina, 'market_list', request, 'market_list_result')).success, true);
  }
  assert.equal(await diamondsOf(gina), 990);
  const { listings } = await browse(hugo);
  assert.deepEqual(listings.map(({ mount, sellerName }) => [mount.type, sellerName]), [['horse', 'gina'], ['wolf', 'gina']]);
  assert.equal((await buy(gina, listings[0].id)).success, false);
  gina.forget();
  assert.equal((await buy(hugo, listings[0].id)).success, true);
  assert.ok((await hugo.hear('load_player_mount')).playerMounts.some(({ id, isMarketListed }) => id === horse && !isMarketListed));
  assert.deepEqual((await gina.hear('load_player_mount')).playerMounts.map(({ id }) => id), [wolf]);
  assert.equal(await diamondsOf(gina), 1090);
  gina.leave();
  await gina.closed();
  await control('buyAll', {});
  const back = await enter('gina');
  assert.deepEqual([(await back.hear('load_player_mount')).playerMounts.length, await diamondsOf(back)], [0, 1190]);
  back.leave();
  hugo.leave();
});
