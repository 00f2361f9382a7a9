// What workshops make of finds.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BAG_PLACES } from '../things/items.mjs';
import { ask, control, enter, give, itemsOf, sleep } from '../tests/testServer.mjs';

async function rich(username) {
  const client = await enter(username);
  await control('player', { username, gold: 100_000 });
  return client;
}

test('five stones make a better one or crumble, and the price is paid either way', async () => {
  const ada = await rich('ada');
  const stones = await give('ada', { type: 'stone', evolved: 1, quantity: 11 });
  await control('roll', { username: 'ada', lucky: false });
  const failed = await ask(ada, 'stone_combine', { tier: 1 });
  assert.deepEqual([failed.success, failed.rollSuccess, failed.newGold, failed.lostCount, failed.gained], [true, false, 99_700, 5, []]);
  assert.deepEqual(failed.stacks.map(({ id, quantity }) => [id, quantity]), [[stones, 6]]);
  await control('roll', { username: 'ada', lucky: true });
  const merged = await ask(ada, 'stone_combine', { tier: 1 });
  assert.deepEqual([merged.newGold, merged.gained], [99_400, [{ tier: 2, count: 1 }]]);
  assert.equal((await ask(ada, 'stone_combine', { tier: 1 })).success, false);
  assert.deepEqual((await ask(ada, 'stone_split', { tier: 2 })).gained, [{ tier: 1, count: 3 }]);
  assert.deepEqual((await itemsOf(ada)).filter(({ itemType }) => itemType === 'stone').map(({ evolved, quantity }) => [evolved, quantity]), [[1, 4]]);
  ada.leave();
});

test('the second of two equal lines is raised; whoever shows an old line is told the true one', async () => {
  const eve = await rich('eve');
  const [first, second] = [{ key: 'Damage', value: 3 }, { key: 'Damage', value: 4 }];
  const sword = await give('eve', { type: 'weapon', stats: [first, second] });
  await give('eve', { type: 'stone', evolved: 1 });
  await give('eve', { type: 'boots', count: BAG_PLACES - (await itemsOf(eve)).length });  // the bag is full
  const request = { itemId: sword, statKey: 'Damage', index: 1, value: 4, tier: 0 };
  const wrong = await ask(eve, 'stone_enhance', { ...request, tier: 2 });
  assert.deepEqual([wrong.success, wrong.statIndex, wrong.lineTier], [false, 1, 0]);
  assert.equal((await ask(eve, 'stone_enhance', { ...request, index: '__proto__' })).success, false);
  const { success, newValue } = await ask(eve, 'stone_enhance', request);
  assert.ok(success && newValue > 4 && newValue <= 8);
  assert.deepEqual((await itemsOf(eve)).find(({ id }) => id === sword).stats, [first, { key: 'Damage', value: newValue }]);
  eve.leave();
});

test('a mount and an outfit are gone for a stone as good as one of their lines; a seed stays when it is cloned', async () => {
  const ada = await rich('ada');
  const wolf = await give('ada', { type: 'wolf', ext_effect: [{ key: 'Speed', value: 28 }] });
  await control('roll', { username: 'ada', lucky: true });
  const { removedMountId, gained } = await ask(ada, 'stone_decompose_mount', { mountId: wolf });
  assert.deepEqual([removedMountId, gained], [wolf, [{ tier: 3, count: 1 }]]);
  assert.equal((await ask(ada, 'stone_decompose_mount', { mountId: wolf })).success, false);

  ada.send('redeem_giftcode', { code: 'workshops' });
  const { outfits } = await ada.hear('player_outfits', (list) => list.outfits.length > 0);
  const [worn, spare] = [true, false].map((active) => outfits.find(({ isActive }) => isActive === active).id);
  assert.equal((await ask(ada, 'stone_decompose_outfit', { outfitId: worn })).success, false);
  await control('roll', { username: 'ada', lucky: false });
  const lost = await ask(ada, 'stone_decompose_outfit', { outfitId: spare });
  assert.deepEqual([lost.removedOutfitId, lost.rollSuccess], [spare, false]);

  await give('ada', { type: 'seed', evolved: 7 });
  await control('roll', { username: 'ada', lucky: true });
  assert.deepEqual((await ask(ada, 'stone_seed_clone', { seed: 7, stoneTier: 3 })).gained, [{ tier: 7, count: 1 }]);
  assert.equal((await itemsOf(ada)).find(({ itemType, evolved }) => itemType === 'seed' && evolved === 7).quantity, 2);
  ada.leave();
});

test('a rune is refined for more each time, and gives its lines to a blank that evolves under an outfit', async () => {
  const ben = await rich('ben');
  ben.send('redeem_giftcode', { code: 'workshops' });
  const outfit = (await ben.hear('player_outfits', (list) => list.outfits.length > 0)).outfits.find(({ isActive }) => isActive);
  const [rune, blank] = [await give('ben', { type: 'rune' }), await give('ben', { type: 'helmet' })];
  await give('ben', { type: 'boots', count: BAG_PLACES - (await itemsOf(ben)).length });  // the bag is full
  const green = (await ask(ben, 'refine_rune', { itemId: rune, statKey: 'Armor' }, 'refine_result')).newGreenDiamond;
  const refined = await ask(ben, 'refine_rune', { itemId: rune, statKey: 'Armor' }, 'refine_result');
  assert.equal(refined.newGreenDiamond, green - 3);
  assert.deepEqual(refined.rune.ext_effect.map(({ key, value }) => [key, value]), [['Damage', 2], ['Armor', 3], ['Speed', 1], ['Count_Refine', 2]]);
  const answers = [];
  for (let more = 0; more < 4; more++) answers.push((await ask(ben, 'refine_rune', { itemId: rune, statKey: 'Speed' }, 'refine_result')).message);
  assert.deepEqual(answers, ['', '', '', 'rune_full']);

  await control('roll', { username: 'ben', lucky: true });
  const craft = { username: 'ben', playerItemId: rune, itemType: 'helmet', outfitId: outfit.id, baseEquipmentId: blank };
  const { resultMessage, item, newGold } = await ask(ben, 'craftingItem', craft, 'crafting_result');
  const slot = outfit.slots.find(({ slotType }) => slotType === 'helmet');
  assert.deepEqual([resultMessage.Type, item.evolved, item.activeSet, item.outfitId], [2, slot.evolved, slot.activeSet, outfit.id]);
  assert.equal(item.stats.filter(({ key }) => key === 'Damage').length, 2);
  assert.equal((await ask(ben, 'craftingItem', craft, 'crafting_result')).resultMessage.Type, 1);
  const items = await itemsOf(ben);
  assert.ok(items.some(({ id }) => id === item.id) && !items.some(({ id }) => id === rune || id === blank));
  assert.equal((await ask(ben, 'stone_split', { tier: 4 })).newGold, newGold - 3000);
  ben.leave();
});

test('three foods of one row make a soup to eat, herbs a potion that heals as much as they do', async () => {
  const cleo = await rich('cleo');
  const food = await give('cleo', { type: 'food', evolved: 2, quantity: 3 });
  const foods = Object.fromEntries([1, 2, 3].flatMap((place) => [[`food${place}Id`, food], [`food${place}Evolved`, 2]]));
  const { newGold, consumedItemIds, resultFood } = await ask(cleo, 'cooking', foods);
  assert.deepEqual([newGold, consumedItemIds, resultFood.extEffects.map(({ key }) => key)], [99_000, [food, food, food], ['Speed']]);
  assert.equal((await ask(cleo, 'cooking', foods)).success, false);
  assert.equal((await ask(cleo, 'eat_soup', { soupId: resultFood.id })).success, true);

  await give('cleo', { type: 'herb', evolved: 2, quantity: 20 });
  await give('cleo', { type: 'herb', evolved: 2, quantity: 20 });
  const brewed = await ask(cleo, 'potion_extract', { tier: 2, count: 30 });
  assert.deepEqual([brewed.amount, brewed.potion.amount, brewed.stacks.map(({ quantity }) => quantity)], [900, 900, [0, 10]]);
  cleo.leave();
});

test('an answer comes late, and the next one after it; another never comes, but it is paid', async () => {
  const dora = await rich('dora');
  await give('dora', { type: 'stone', quantity: 20 });
  await control('delay', { username: 'dora', type: 'stone_combine', seconds: 0.3 });
  dora.forget();
  for (let press = 0; press < 2; press++) dora.send('stone_combine', { tier: 0 });
  await sleep(0.1);
  assert.ok(!dora.heard.some(({ type }) => type === 'stone_combine_result'));
  await dora.hear('stone_combine_result', ({ newGold }) => newGold === 99_800);
  assert.deepEqual(dora.heard.filter(({ type }) => type === 'stone_combine_result').map(({ payload }) => payload.newGold), [99_900, 99_800]);

  await control('delay', { username: 'dora', type: 'stone_combine' });
  dora.forget();
  dora.send('stone_combine', { tier: 0 });
  assert.equal((await ask(dora, 'stone_combine', { tier: 0 })).newGold, 99_600);
  dora.leave();
});
