// What players own, and what they do with it.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BAG_PLACES } from './items.mjs';
import { ask, control, enter, give, itemsOf } from '../tests/testServer.mjs';

test('a newcomer finds a better sword and a horse, and both make stronger', async () => {
  const nora = await enter('nora');
  const { items } = await nora.hear('load_player_items');
  const { playerMounts } = await nora.hear('load_player_mount');
  const { profile } = await nora.hear('info');
  const swords = items.filter(({ itemType }) => itemType === 'weapon').sort((one, other) => one.evolved - other.evolved);
  assert.deepEqual(swords.map(({ isEquipped }) => isEquipped), [true, false]);

  // As the client does it: the old one goes to the quick bar first.
  nora.forget();
  nora.send('select_item', { id: swords[0].id });
  nora.send('equip_item', { equipItemId: swords[1].id, unEquipItemId: swords[0].id });
  await nora.hear('info', ({ profile: { atk } }) => atk > profile.atk);
  nora.send('equip_mount', { equipMountId: playerMounts[0].id, unEquipMountId: '' });
  await nora.hear('info', ({ profile: { speed } }) => speed > profile.speed + 40);
  const [old, better] = swords.map(({ id }) => id);
  const now = await itemsOf(nora);
  const stateOf = (wanted) => now.filter(({ id }) => id === wanted).map(({ isEquipped, isSelected }) => [isEquipped, isSelected]);
  assert.deepEqual([...stateOf(old), ...stateOf(better)], [[false, true], [true, false]]);
  nora.leave();
});

test('what is at hand stays in the order in which it was put there', async () => {
  const nora = await enter('nora');
  const [soup, potion] = [await give('nora', { type: 'soup' }), await give('nora', { type: 'potion' })];
  for (const id of [potion, soup]) nora.send('select_item', { id });
  assert.deepEqual((await itemsOf(nora)).slice(-2).map(({ id }) => id), [potion, soup]);
  nora.leave();
});

test('what cannot be worn is told so by the list', async () => {
  const nora = await enter('nora');
  const listed = await give('nora', { type: 'weapon', isMarketListed: true });
  const baby = await give('nora', { type: 'wolf', is_baby: 1 });
  nora.forget();
  nora.send('equip_item', { equipItemId: listed, unEquipItemId: '' });
  assert.ok((await nora.hear('load_player_items')).items.some(({ id, isEquipped }) => id === listed && !isEquipped));
  nora.send('equip_mount', { equipMountId: baby, unEquipMountId: '' });
  assert.ok((await nora.hear('load_player_mount')).playerMounts.some(({ id, isEquipped }) => id === baby && !isEquipped));
  nora.leave();
});

test('three of ten are sold; what is worn is not, nor what the test refuses', async () => {
  const olga = await enter('olga');
  const gold = (await olga.hear('info')).profile.gold;
  const herbs = await give('olga', { type: 'herb', evolved: 1, quantity: 10 });
  const sell = (itemId, quantity = 1) => ask(olga, 'sell_item', { itemId, isMount: false, quantity });
  const sold = await sell(herbs, 3);
  assert.deepEqual([sold.success, sold.priceAdded, sold.newTotal], [true, 300, gold + 300]);
  assert.equal((await itemsOf(olga)).find(({ id }) => id === herbs).quantity, 7);
  const worn = await give('olga', { type: 'helmet', evolved: 3, isEquipped: true });
  assert.equal((await sell(worn)).success, false);
  await control('refuse', { username: 'olga', type: 'sell_item' });
  assert.equal((await sell(herbs)).success, false);
  assert.equal((await sell(herbs)).success, true);
  olga.leave();
});

test('a mount is listed for a fee and withdrawn; of stones one goes to the market', async () => {
  const olga = await enter('olga');
  const horse = (await olga.hear('load_player_mount')).playerMounts[0].id;
  const diamonds = (await olga.hear('info')).profile.red_diamond;
  const list = (ids, price) => (
    ask(olga, 'market_list', { type: ids.playerMountId ? 'mount' : 'item', price, playerItemId: '', playerMountId: '', ...ids }));
  assert.equal((await list({ playerMountId: horse }, 1e6)).success, false);
  assert.equal((await list({ playerMountId: horse }, 201)).success, true);
  assert.equal((await olga.hear('info')).profile.red_diamond, diamonds - 11);
  assert.equal((await list({ playerMountId: horse }, 201)).success, false);
  olga.send('market_delist', { playerMountId: horse });
  assert.equal((await olga.hear('market_delist_result')).success, true);

  const stones = await give('olga', { type: 'stone', evolved: 2, quantity: 2 });
  assert.deepEqual((await list({ playerItemId: stones }, 10)).stoneStack, { id: stones, quantity: 1, evolved: 2 });
  assert.equal((await list({ playerItemId: stones }, 11)).success, false);
  olga.leave();
});

test('soup strengthens for a while and is told again; a blow interrupts drinking', async () => {
  const pia = await enter('pia');
  const soup = await give('pia', { type: 'soup', quantity: 2 });
  const { profile } = await pia.hear('info');
  assert.ok((await ask(pia, 'eat_soup', { soupId: soup })).expireAt > Date.now());
  await pia.hear('info', ({ profile: { speed } }) => speed > profile.speed);
  assert.equal((await ask(pia, 'eat_soup', { soupId: soup })).success, false);
  pia.send('request_replay');
  assert.equal((await pia.hear('info', ({ activeSoup }) => activeSoup)).activeSoup.soupId, soup);

  await control('player', { username: 'pia', x: 40, y: -8, health: 20 });
  const potion = await give('pia', { type: 'potion', quantity: 2 });
  assert.equal((await ask(pia, 'potion_use', { itemId: potion }, 'potion_use_start')).durationMs, 600);
  const { heal, health } = await pia.hear('potion_use_result');
  assert.deepEqual([heal, health], [60, 80]);
  assert.equal((await itemsOf(pia)).find(({ id }) => id === potion).quantity, 1);
  await ask(pia, 'potion_use', { itemId: potion }, 'potion_use_start');
  await control('player', { username: 'pia', health: 1000 });
  assert.equal((await pia.hear('potion_use_result')).message, 'health_full');
  assert.equal((await itemsOf(pia)).find(({ id }) => id === potion).quantity, 1, 'none is wasted on the healthy');

  const slow = await give('pia', { type: 'potion', stats: [{ key: 'HealHp', value: 3000 }] });
  const { ids: [slime] } = await control('spawn', { username: 'pia', monster: 'slime' });
  await control('player', { username: 'pia', x: 43, y: -8, health: 80 }); // beside it, wherever it came up
  pia.forget();
  pia.send('monster_combat_trigger', { instanceId: slime });
  pia.send('potion_use', { itemId: slow });
  assert.equal((await pia.hear('potion_use_cancel', undefined, 15)).reason, 'potion_interrupted');
  pia.leave();
});

test('a loadout is edited and put on at once, and then not again for a while', async () => {
  const rosa = await enter('rosa');
  rosa.send('redeem_giftcode', { code: 'everything' });
  const { backpacks: [, second] } = await rosa.hear('backpack_list', ({ backpacks }) => backpacks.length === 2);
  const sword = (await itemsOf(rosa)).find(({ itemType, isEquipped }) => itemType === 'weapon' && !isEquipped).id;
  const wolf = (await control('give', { username: 'rosa', type: 'wolf' })).id;
  const slots = { helmet: 'nonsense', armor: sword, cloak: '', boots: '', weapon: sword, mount: wolf };
  const { backpacks: [, saved] } = await ask(rosa, 'backpack_save', { backpackId: second.id, items: slots }, 'backpack_list');
  assert.deepEqual(saved, { ...second, weaponItemId: sword, mountId: wolf });

  rosa.send('backpack_apply', { backpackId: second.id });
  assert.deepEqual(await rosa.hear('backpack_apply_result'), { success: true, backpackId: second.id, changed: 2, cooldownLeftMs: 10000 });
  const worn = (await rosa.hear('load_player_items')).items.filter(({ isEquipped }) => isEquipped);
  assert.deepEqual(worn.map(({ id }) => id), [sword]);
  rosa.forget();
  rosa.send('backpack_apply', { backpackId: second.id });
  assert.ok((await rosa.hear('backpack_apply_result', ({ success }) => !success)).cooldownLeftMs > 5000);
  rosa.leave();
});

test('a hungry baby eats a soup, or diamonds, and grows up in time', async () => {
  const sven = await enter('sven');
  const soup = await give('sven', { type: 'soup' });
  const stage = (mountId) => ask(sven, 'baby_stage_checkupdate', { mountId }, 'baby_stage_update');
  const baby = (age) => give('sven', { type: 'wolf', is_baby: 1, growsAt: Date.now() - age * 1000 });
  const [calm, hungry, spoilt, grown] = [await baby(-20), await baby(5), await baby(5), await baby(600)];
  await sven.hear('load_player_mount', ({ playerMounts }) => playerMounts.some(({ id, is_baby, allowBreed }) => id === grown && !is_baby && allowBreed));
  const { phase, countdown_seconds, stage_total } = await stage(calm);
  assert.deepEqual([phase, countdown_seconds, stage_total], [0, 20, 3]);
  sven.send('baby_feed_quest', { mountId: calm });
  assert.equal((await sven.hear('baby_feed_quest_result')).success, false);

  assert.equal((await stage(hungry)).phase, 1);
  sven.send('baby_feed_quest', { mountId: hungry });
  const fed = await sven.hear('baby_feed_quest_result');
  assert.deepEqual([fed.success, fed.consumedItemId, fed.consumedItemDeleted], [true, soup, true]);
  assert.ok((await stage(hungry)).baby_quest.fed);
  sven.send('baby_feed_boost', { mountId: spoilt });
  assert.equal((await sven.hear('baby_feed_quest_result')).newRedDiamond, 995);
  const { is_baby, baby_effect } = await stage(grown);
  assert.deepEqual([is_baby, baby_effect], [0, []]);
  sven.leave();
});

test('loot lies until somebody stands on it, in rows of a kind, and a full bag takes none', async () => {
  const tina = await enter('tina');
  const pickUp = async (fields) => {
    tina.forget();
    await control('drop', { username: 'tina', ...fields });
    const { id, remainSeconds } = await tina.hear('ground_loot_spawned');
    assert.ok(remainSeconds > 55);
    await control('standOn', { username: 'tina', type: fields.type });
    tina.send('ground_loot_pickup_start', { id });
    return tina.hear('ground_loot_pickup_result');
  };
  assert.equal((await pickUp({ type: 'food', evolved: 2, quantity: 70 })).ok, true);
  await tina.hear('ground_loot_removed');
  assert.deepEqual((await tina.hear('lootDropItem')).items.map(({ quantity }) => quantity), [50, 20]);
  assert.equal((await pickUp({ type: 'food', evolved: 2, quantity: 40 })).ok, true);
  assert.deepEqual((await tina.hear('lootDropItem')).items.map(({ quantity }) => quantity), [50, 10]);

  await give('tina', { type: 'boots', count: BAG_PLACES - (await itemsOf(tina)).length });
  assert.equal((await pickUp({ type: 'boots' })).reason, 'full');
  assert.equal((await tina.hear('notify')).key, 'msg.bag_full');
  assert.equal((await pickUp({ type: 'food', evolved: 2, quantity: 40 })).ok, true, 'a row has room for it');
  tina.leave();
});
