// The storages of clans: everybody may put things in, and whose rank the leader allows may take them out.
//
// A thing must never be seen in both, bag and storage: the list that loses it is told first, and a part has an id of its own.
import { clanOf, logAsMember, rankOf, RANKS, tellClan } from './clans.mjs';
import { statsOf } from './clanLand.mjs';
import { BAG_PLACES, isSpare, moveItems, sendItems } from '../things/items.mjs';
import { named } from '../world/logs.mjs';

const STORED = [
  'rune', 'weapon', 'helmet', 'armor', 'cloak', 'boots', 'rope', 'food', 'soup', 'material', 'iron', 'wood', 'stone', 'potion', 'seed',
];
const ALWAYS = 'leader';
const FIRST_ALLOWED = [ALWAYS, 'deputy', 'war_chief'];

// A storage keeps what it holds in its own record, and both go together.
const storeOf = (building) => (building.store ??= { ranks: FIRST_ALLOWED, items: [] });

const storagesOf = (clan) => clan?.zone?.objects.filter(({ type }) => type === 'storage') ?? [];
const findStorage = (player, objectId) => storagesOf(clanOf(player)).find(({ id }) => id === objectId);

const describeItem = ({ id, itemId, itemType, itemName: name, quantity, evolved, stats, evoStats, activeSet, outfitId, evoRarity, countRefine }) => ({
  id, itemId, itemType, name, rarity: '', iconUrl: '', quantity, evolved, evoStats, activeSet, outfitId, evoRarity, donatedBy: '',
  stats: countRefine > 0 ? [...stats, { key: 'Count_Refine', value: countRefine }] : stats,
});

function describeStorage(building) {
  const { items } = storeOf(building);
  return { objectId: building.id, slots: statsOf(building).storageSlot, used: items.length, items: items.map(describeItem) };
}

// Everybody who looks at it sees the same.
const tellStorage = (player, building) => tellClan(player.world, clanOf(player), 'clan_storage_list', describeStorage(building));

function answer(player, action, refusal = '') {
  player.send('clan_storage_result', { action, ok: !refusal, code: refusal || 'ok', message: refusal });
  if (refusal) player.notify(refusal);
}

function whyNotDeposit(player, building, item) {
  if (!building || building.state === 'collapsed') return 'msg.clan_storage.gone';
  if (!item || !isSpare(item) || !STORED.includes(item.itemType)) return 'msg.clan_storage.not_this';
  return item.itemType === 'stone' && item.evolved >= clanOf(player).level ? 'msg.clan_storage.stone_too_good' : '';
}

function whyNotWithdraw(player, building, item) {
  if (!building || building.state === 'collapsed' || !item) return 'msg.clan_storage.gone';
  return storeOf(building).ranks.includes(rankOf(player)) ? '' : 'msg.clan_storage.no_right';
}

function sendPermissions(player, building) {
  player.send('clan_storage_perm', {
    objectId: building.id, ranks: storeOf(building).ranks, allRanks: RANKS, alwaysRank: ALWAYS, canEdit: rankOf(player) === ALWAYS,
  });
}

export const answers = {
  clanStorageListRequest(world, player, { objectId }) {
    const building = findStorage(player, objectId);
    if (building) player.send('clan_storage_list', describeStorage(building));
  },

  clanStorageDepositRequest(world, player, { playerItemId, quantity, objectId }) {
    const building = findStorage(player, objectId);
    const { items } = player.record;
    const item = items.find(({ id }) => id === playerItemId);
    const refusal = whyNotDeposit(player, building, item);
    if (refusal) return answer(player, 'deposit', refusal);
    const moved = moveItems(items, storeOf(building).items, item, quantity, statsOf(building).storageSlot);
    if (moved === 0) return answer(player, 'deposit', 'msg.clan_storage.full');
    building.justBuilt = false;  // or tearing it down again would take along what it holds
    logAsMember(player, 'storage_deposit', { items: [named(item, moved)] });
    sendItems(player);
    tellStorage(player, building);
    answer(player, 'deposit');
  },

  // Without a quantity, all of it.
  clanStorageWithdrawRequest(world, player, { storageItemId, quantity = Infinity }) {
    const building = storagesOf(clanOf(player)).find((one) => storeOf(one).items.some(({ id }) => id === storageItemId));
    const item = building && storeOf(building).items.find(({ id }) => id === storageItemId);
    const refusal = whyNotWithdraw(player, building, item);
    if (refusal) return answer(player, 'withdraw', refusal);
    item.playerId = player.username;  // by which others tell whose figure wears it
    const moved = moveItems(storeOf(building).items, player.record.items, item, Math.min(quantity, item.quantity), BAG_PLACES);
    if (moved === 0) return answer(player, 'withdraw', 'msg.bag_full');
    logAsMember(player, 'storage_withdraw', { items: [named(item, moved)] });
    tellStorage(player, building);
    sendItems(player);
    answer(player, 'withdraw');
  },

  clanStoragePermGetRequest(world, player, { objectId }) {
    const building = findStorage(player, objectId);
    if (building) sendPermissions(player, building);
  },

  clanStoragePermSetRequest(world, player, { objectId, rank, allowed }) {
    const building = findStorage(player, objectId);
    if (!building) return answer(player, 'permission', 'msg.clan_storage.gone');
    if (rankOf(player) !== ALWAYS) answer(player, 'permission', 'clan.zone.rank');
    else if (RANKS.includes(rank) && rank !== ALWAYS) {
      const store = storeOf(building);
      store.ranks = RANKS.filter((one) => (one === rank ? allowed : store.ranks.includes(one)));
      logAsMember(player, 'storage_perm', { rank, allowed: Boolean(allowed) });
    }
    sendPermissions(player, building);
  },
};
