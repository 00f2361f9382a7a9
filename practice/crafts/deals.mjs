// What villagers trade: things and a fee for something better, some of it a few times a day only.
import { winBuildingSkin } from '../clans/buildingSkins.mjs';
import { oneOf } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { today } from '../world/days.mjs';
import { addMade, addToBag, BAG_PLACES, countSpare, isEquipment, newMount, sendMounts, takeSpare } from '../things/items.mjs';
import { drawLine } from '../things/lines.mjs';
import { addLoadout, LOADOUTS_AT_MOST } from '../things/loadouts.mjs';
import { log } from '../world/logs.mjs';
import { sendQuests } from './quests.mjs';
import { openBox, sendSkins } from '../things/wardrobe.mjs';

const RESET_PRICE = 2;  // red diamonds
const EXTRA_LINES = ['Damage', 'Armor', 'Speed', 'Health', 'Critical'];
const SHIELD_SECONDS = 1800;
const BUILDING_BOX = 'box-legend';  // holds a new look for a clan's building
const RECORD_KEYS = { quest_point: 'questPoints' };  // where a balance is kept under another name

export const newRecord = () => ({ deals: { date: '', used: {} } });

const balanceKey = (currency) => RECORD_KEYS[currency] ?? currency;

function usedToday({ world, record }) {
  const { date } = today(world);
  if (record.deals.date !== date) record.deals = { date, used: {} };
  return record.deals.used;
}

// What a deal gives, as a line of the log names it.
const promised = ({ filter, resultItemType: t, resultEvolved: e, resultQuantity: q }) => ({ k: filter === 'mount' ? 'mount' : 'item', t, e, q });

const isBox = ({ filter, resultItemType }) => filter === 'skins' || (filter === 'event' && resultItemType.startsWith('box-'));

// Mounts, skins and sets are kept elsewhere, and a shield works at once.
const fillsBag = (deal) => !isBox(deal) && deal.filter !== 'mount' && !['backpack', 'shield'].includes(deal.resultItemType);

// Gives what a deal promises, and returns what the answer has to say of it.
function give(player, deal) {
  const { filter, resultItemType: type, resultQuantity, resultEvolved: evolved } = deal;
  if (type === 'backpack') addLoadout(player);
  else if (type === 'shield') player.shieldFor(SHIELD_SECONDS);  // against other players, not one to carry
  else if (filter === 'mount') {
    player.record.mounts.push(newMount(player.username, type));
    sendMounts(player);
  } else if (type === BUILDING_BOX) {
    const { buildingType, skinKey: buildingSkinKey } = winBuildingSkin(player.record);
    return { buildingType, buildingSkinKey };
  } else if (isBox(deal)) {
    const { skinType, evolved: skinEvolved } = openBox(player, type);
    sendSkins(player);
    return { skinType, skinEvolved };
  } else if (filter === 'equipment' && isEquipment(type)) {
    const item = addMade(player, type, { evolved });
    item.stats.push(drawLine(oneOf(EXTRA_LINES)));
  } else addToBag(player, type, resultQuantity, evolved);
  return {};
}

function refusalFor(player, deal) {
  const { record } = player;
  if (!deal) return 'msg.refused';
  if (deal.resultItemType === 'shield' && player.hasStarterShield) return 'tradenpc.msg.newcomer';
  if (deal.resultItemType === 'backpack' && record.backpacks.length >= LOADOUTS_AT_MOST) return 'tradenpc.msg.soldout';
  if (deal.dailyLimit > 0 && (usedToday(player)[deal.tradeId] ?? 0) >= deal.dailyLimit) return 'tradenpc.msg.soldout';
  if (deal.requirements.some(({ itemType, quantity }) => countSpare(player, itemType) < quantity)) return 'tradenpc.msg.not_enough_items';
  if (record[balanceKey(deal.feeCurrency)] < deal.fee) return 'tradenpc.msg.not_enough_money';
  return fillsBag(deal) && record.items.length >= BAG_PLACES ? 'msg.bag_full' : '';
}

const refuse = (player, { tradeId }, message = 'msg.refused') => player.send('npc_trade_result', { success: false, message, tradeId, newCurrencyTotal: -1 });
const refuseReset = (player, { tradeId }, message = 'msg.refused') => player.send('npc_trade_reset_result', {
  success: false, message, tradeId, cost: RESET_PRICE, newCurrencyTotal: player.record.red_diamond,
});

export const answers = {
  npc_trade_daily_query(world, player) {
    player.send('npc_trade_daily_data', {
      trades: usedToday(player), backpackOwned: player.record.backpacks.length, backpackMax: LOADOUTS_AT_MOST, resetCost: RESET_PRICE,
    });
  },

  // The client asks for its items afterwards; all else is told here.
  npc_trade(world, player, { tradeId }) {
    const deal = data.trades.get(tradeId);
    const refusal = refusalFor(player, deal);
    if (refusal) return refuse(player, { tradeId }, refusal);
    const { dailyLimit, fee, feeCurrency, requirements } = deal;
    for (const { itemType, quantity } of requirements) takeSpare(player, itemType, quantity);
    player.record[balanceKey(feeCurrency)] -= fee;
    const used = usedToday(player);
    used[tradeId] = (used[tradeId] ?? 0) + 1;
    log(world, player.record, 'npc_trade', { items: [promised(deal)] });
    player.send('npc_trade_result', {
      success: true, message: '', tradeId, dailyUsed: used[tradeId], dailyLimit, currencyType: feeCurrency,
      newCurrencyTotal: player.record[balanceKey(feeCurrency)], ...give(player, deal),
    });
    if (feeCurrency === 'quest_point') sendQuests(player);
  },

  npc_trade_reset(world, player, { tradeId }) {
    const deal = data.trades.get(tradeId);
    const used = usedToday(player);
    if (!deal?.dailyLimit || !used[tradeId] || deal.resultItemType === 'shield') return refuseReset(player, { tradeId });
    if (player.record.red_diamond < RESET_PRICE) return refuseReset(player, { tradeId }, 'tradenpc.msg.not_enough_money');
    player.record.red_diamond -= RESET_PRICE;
    used[tradeId] = 0;
    log(world, player.record, 'npc_trade_reset', { items: [promised(deal)], cost: RESET_PRICE });
    player.send('npc_trade_reset_result', {
      success: true, message: 'tradenpc.msg.reset', tradeId, dailyUsed: 0, dailyLimit: deal.dailyLimit, cost: RESET_PRICE,
      newCurrencyTotal: player.record.red_diamond, currencyType: 'red_diamond',
    });
  },
};

export const refusals = { npc_trade: refuse, npc_trade_reset: refuseReset };
