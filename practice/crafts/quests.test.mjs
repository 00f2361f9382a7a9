// The day's quests, and what villagers trade.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as data from '../world/data.mjs';
import { BAG_PLACES, newItem } from '../things/items.mjs';
import { sellPrice } from '../things/prices.mjs';
import { ask, control, enter, give, itemsOf, sleep } from '../tests/testServer.mjs';

// As they are for somebody who has done them for days.
async function allQuests(client, username) {
  client.forget();
  await control('allQuests', { username });
  return client.hear('quest_state');
}

test('a newcomer has three quests, and more on the day after all were done', async () => {
  const tina = await enter('tina');
  const kindsOf = ({ quests }) => quests.map(({ kind }) => kind);
  const first = kindsOf(await tina.hear('quest_state'));
  const nextDay = async () => {
    await control('endDay');
    return kindsOf(await ask(tina, 'quest_request', undefined, 'quest_state'));
  };
  assert.equal(first.length, 3);
  assert.deepEqual(await nextDay(), first);
  await control('quests', { username: 'tina' });
  const more = await nextDay();
  assert.deepEqual(more.slice(0, 3), first);
  assert.equal(new Set(more).size, 5);
  const { length } = kindsOf(await allQuests(tina, 'tina'));
  await control('quests', { username: 'tina' });
  assert.equal((await nextDay()).length, length);
  tina.leave();
});

test('wood is delivered, gold paid in, a quest exchanged; then the reward, and the next day', async () => {
  const dina = await enter('dina');
  const board = await allQuests(dina, 'dina');
  const questOf = ({ quests }, kind) => quests.find((quest) => quest.kind === kind);
  const submit = (kind, more) => ask(dina, 'quest_submit', { questId: questOf(board, kind).id, ...more }, 'quest_state');

  const { itemType, target } = questOf(board, 'submit_resource');
  const [few, many] = [await give('dina', { type: itemType, quantity: 4 }), await give('dina', { type: itemType, quantity: 50 })];
  const delivered = await submit('submit_resource', { playerItemId: few });  // one stack in the bag, whose first row this is
  assert.deepEqual([questOf(delivered, 'submit_resource').done, delivered.point], [true, 5]);
  assert.equal((await dina.hear('load_player_items')).items.find(({ id }) => id === many).quantity, 54 - target);
  await control('player', { username: 'dina', gold: 1000 });
  assert.equal((await submit('submit_currency')).point, 10);
  assert.equal((await dina.hear('info')).profile.gold, 1000 - questOf(board, 'submit_currency').target);

  const soup = questOf(board, 'submit_soup_lines');
  const rerolled = await ask(dina, 'quest_reroll', { questId: soup.id, date: board.date }, 'quest_state');
  assert.ok(!rerolled.quests.some(({ id }) => id === soup.id));
  assert.notDeepEqual(questOf(rerolled, 'submit_soup_lines').lines, soup.lines);
  assert.equal((await dina.hear('info')).profile.green_diamond, 590);
  assert.equal((await ask(dina, 'quest_claim', undefined, 'quest_state')).claimed, false);
  assert.equal((await dina.hear('notify')).key, 'msg.refused');

  await control('quests', { username: 'dina' });
  const { claimed, point } = await ask(dina, 'quest_claim', undefined, 'quest_state');
  assert.deepEqual([claimed, point], [true, 10 + board.claimPoint]);
  assert.equal((await ask(dina, 'quest_stone_harvest', undefined, 'quest_state')).stoneHarvest, true);

  await control('endDay', { seconds: 0 });
  const next = await ask(dina, 'quest_request', undefined, 'quest_state');
  assert.ok(next.date > board.date && next.resetAtMs > Date.now() && !next.claimed && next.quests.every(({ done }) => !done));
  dina.leave();
});

test('a slain monster counts for its quest, and so does a pet', async () => {
  const dina = await enter('dina');
  const { quests } = await allQuests(dina, 'dina');
  const { monsterId } = quests.find(({ kind }) => kind === 'kill_monster');
  const { ids: [prey] } = await control('spawn', { username: 'dina', monster: monsterId });
  const { x, y } = await dina.hear('monster_spawned', ({ instanceId }) => instanceId === prey);
  dina.forget();
  while (!dina.heard.some(({ type, payload }) => type === 'monster_died' && payload.instanceId === prey)) {
    await control('player', { username: 'dina', x, y, health: 100 });
    dina.send('monster_damage', { instanceId: prey });
    await sleep(0.1);
  }
  await dina.hear('quest_state', (state) => state.quests.find(({ kind }) => kind === 'kill_monster').progress === 1);

  const { petType } = quests.find(({ kind }) => kind === 'kill_pet');
  const { id } = await control('meetPet', { username: 'dina', type: petType, isWild: true, health: 1 });
  dina.send('clan_pet_damage', { id });
  await dina.hear('quest_state', (state) => state.quests.find(({ kind }) => kind === 'kill_pet').done);
  await dina.hear('starter_stats', ({ stats }) => stats.killPet === 1);
  dina.leave();
});

test('villagers trade up to the day\'s limit, which can be bought back, and a backpack only while there is room for one', async () => {
  const emma = await enter('emma');
  emma.send('redeem_giftcode', { code: 'workshops' });
  await emma.hear('player_outfits', ({ outfits }) => outfits.length > 0);
  await control('quests', { username: 'emma', points: 1000 });
  for (const type of ['wood', 'iron', 'material']) await give('emma', { type, count: 6, quantity: 50 });
  const trade = (tradeId) => ask(emma, 'npc_trade', { tradeId, userName: 'emma' }, 'npc_trade_result');
  const first = await trade('stone_epic');
  assert.deepEqual([first.success, first.dailyUsed, first.dailyLimit, first.currencyType, first.newCurrencyTotal], [true, 1, 2, 'quest_point', 950]);
  assert.equal((await emma.hear('quest_state')).point, 950);
  await trade('stone_epic');
  assert.equal((await trade('stone_epic')).message, 'tradenpc.msg.soldout');
  const reset = await ask(emma, 'npc_trade_reset', { tradeId: 'stone_epic' }, 'npc_trade_reset_result');
  assert.deepEqual([reset.success, reset.dailyUsed, reset.cost], [true, 0, 2]);
  assert.equal((await trade('stone_epic')).success, true);

  await give('emma', { type: 'rope', count: 3, quantity: 10 });
  await give('emma', { type: 'food', quantity: 50 });
  await give('emma', { type: 'boots', count: BAG_PLACES - (await itemsOf(emma)).length });  // the bag is full
  const mounts = (await ask(emma, 'request_replay', undefined, 'load_player_mount')).playerMounts.length;
  assert.equal((await trade('horse')).success, true);
  assert.equal((await emma.hear('load_player_mount')).playerMounts.length, mounts + 1);
  for (let owned = 1; owned <= 3; owned++) {
    assert.equal((await trade('backpack')).success, true);
    assert.equal((await emma.hear('backpack_list')).backpacks.length, owned);
  }
  assert.equal((await trade('backpack')).success, false);
  assert.ok((await trade('box_common')).skinType);
  assert.equal((await trade('shield')).message, 'tradenpc.msg.newcomer');
  emma.send('shield_off');
  assert.equal((await trade('shield')).success, true);
  assert.ok((await emma.hear('shield_state')).expireAt > Date.now() + 1_000_000);
  emma.leave();
});

test('nothing that is traded for gold can be sold for more than it took', () => {
  const goldFor = (thing) => {
    const price = sellPrice(thing);
    return price?.currency === 'gold' ? price.amount : 0;
  };
  for (const { tradeId, filter, resultItemType, resultQuantity, resultEvolved, requirements, fee, feeCurrency } of data.trades.values()) {
    if (feeCurrency !== 'gold' || !data.items.has(resultItemType)) continue;
    const result = newItem('', resultItemType, { evolved: resultEvolved });
    if (filter === 'equipment') result.stats.push({ key: 'Damage', value: 1000 });  // the best line that luck can add
    const taken = requirements.reduce((sum, { itemType, quantity }) => sum + quantity * goldFor(newItem('', itemType)), fee);
    assert.ok(resultQuantity * goldFor(result) <= taken, tradeId);
  }
});
