// Skins become an outfit, which is shown, and what is left over is sold.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, give } from '../tests/testServer.mjs';

test('five skins make an outfit that can be the avatar', async () => {
  const iris = await enter('iris');
  const { skins } = await iris.hear('player_skins');
  assert.deepEqual([skins.length, (await iris.hear('player_outfits')).outfits.length], [7, 2]);
  const ofType = new Map(skins.map((skin) => [skin.skinType, skin]));
  const skinIds = [...ofType.values()].map(({ id }) => id);
  const helmets = skins.filter(({ skinType }) => skinType === 'helmet').map(({ id }) => id);
  assert.equal((await ask(iris, 'assemble_outfit', { skinIds: [...helmets, ...skinIds.slice(2)] })).success, false);
  const { outfit } = await ask(iris, 'assemble_outfit', { skinIds });
  for (const { slotType, evolved } of outfit.slots) assert.equal(evolved, ofType.get(slotType).evolved);
  assert.equal((await ask(iris, 'load_player_skins', null, 'player_skins')).skins.length, 2);

  assert.equal((await ask(iris, 'set_avatar', { outfitId: outfit.id })).success, false);
  assert.equal((await ask(iris, 'active_outfit', { outfitId: outfit.id })).success, true);
  const { avatar } = await ask(iris, 'set_avatar', { outfitId: outfit.id });
  assert.deepEqual((await ask(iris, 'load_player_avatar', {}, 'player_avatar')).avatar, avatar);
  assert.equal((await ask(iris, 'sell_outfit', { outfitId: outfit.id })).newTotal, 600 - 500 + 250);
  assert.equal((await ask(iris, 'sell_outfit', { outfitId: outfit.id })).success, false);
  iris.leave();
});

test('who cannot pay keeps his skins', async () => {
  const jon = await enter('jon');
  const { skins } = await jon.hear('player_skins');
  await control('player', { username: 'jon', green_diamond: 499 });
  const skinIds = [...new Map(skins.map(({ skinType, id }) => [skinType, id])).values()];
  assert.equal((await ask(jon, 'assemble_outfit', { skinIds })).message, 'msg.not_enough_green_diamond');
  assert.equal((await ask(jon, 'sell_skin', { skinId: skinIds[0] })).newTotal, 549);
  jon.leave();
});

test("an outfit's bonus counts with enough pieces made after it, until it is sold", async () => {
  const kim = await enter('kim');
  const [{ id: outfitId }] = (await kim.hear('player_outfits')).outfits;
  const usual = (await kim.hear('info')).profile.maxHealth;
  const piece = { evolved: 1, stats: [], evoStats: [{ key: 'Health', value: 50 }], activeSet: 2, outfitId, isEquipped: true };
  const maxHealth = async (type) => {
    kim.forget();
    await give('kim', { ...piece, type });
    return (await kim.hear('info')).profile.maxHealth;
  };
  assert.deepEqual([await maxHealth('helmet'), await maxHealth('cloak')], [usual, usual + 100]);
  kim.forget();
  kim.send('sell_outfit', { outfitId });
  assert.equal((await kim.hear('info')).profile.maxHealth, usual);
  kim.leave();
});
