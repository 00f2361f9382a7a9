// Items and mounts: what a player owns, wears and rides, and selling.
import crypto from 'node:crypto';
import * as data from './data.mjs';

const STACKS_BY_TIER = ['food', 'stone', 'herb', 'seed'];
const SELL_PRICES = { wood: 2, material: 1, iron: 5, food: 3, rope: 8, rune: 60, stone: 40, herb: 4, seed: 2, potion: 20, soup: 15 };

// What a piece adds at its first tier; every further tier adds as much again.
const EQUIPMENT_STATS = {
  helmet: { Armor: 3, Health: 10 }, armor: { Armor: 5, Health: 20 }, cloak: { Speed: 6, Counter: 2 },
  weapon: { Damage: 6, Critical: 2 }, boots: { Speed: 8, Armor: 2 },
};
// Up to which value a stat line counts as common, rare, epic or legendary.
const STAT_CONFIGS = Object.fromEntries(Object.entries({
  Health: 20, Damage: 4, Speed: 4, AttackSpeed: 4, Armor: 4, Accuracy: 4, LifeSteal: 2, Counter: 2, Critical: 2, IronUp: 5, MatUp: 5, WoodUp: 5,
}).map(([key, step]) => [key, { common_max: step, rare_max: step * 2, epic_max: step * 4, legendary_max: step * 7 }]));

const MOUNT_SPEED = { horse: 45, wolf: 55, unicorn: 65, tiger: 70 };

export const isEquipment = (itemType) => Boolean(data.items.get(itemType)?.slot);
const isStack = (itemType) => Boolean(data.items.get(itemType)?.stackable);
const newId = () => crypto.randomUUID();
const scaled = (stats, tier) => Object.entries(stats).map(([key, value]) => ({ key, value: value * (tier + 1) }));

export function newItem(owner, itemType, { evolved = 0, quantity = 1, isEquipped = false } = {}) {
  return {
    id: newId(), itemId: `${itemType}_${evolved}`, playerId: owner, quantity, isEquipped, isSelected: false,
    stats: scaled(EQUIPMENT_STATS[itemType] ?? {}, evolved), pos: 0, itemName: data.titleOf(itemType), itemDescription: '', itemType, evolved,
    canSelected: true, evoStats: [], activeSet: 0, evoRarity: 'common', countRefine: 0, outfitId: '',
    is_hatching: false, isMarketListed: false, owned: false, canCraftEquipment: itemType === 'rune', ext_effect: 0, extEffects: [],
  };
}

export function newMount(owner, type, { evolved = 0, isEquipped = false } = {}) {
  const speed = MOUNT_SPEED[type] ?? 40;
  return {
    id: newId(), playerId: owner, mount: { id: type, name: data.titleOf(type), health: 200, speed, type, stats: [] },
    isPet: false, isSelected: false, isEquipped, evolved, gender: 1, ext_effect: [{ key: 'Speed', value: speed * (1 + evolved * 0.2) }],
    baby_effect: [], evo_effect: [], evo_rarity: 'common', stage_index: 0, stage_total: 0, phase: 0, countdown_seconds: 0, is_baby: 0,
    allowBreed: true, isMarketListed: false, isBred: false, isRaised: false,
    arenaEligible: true, arenaEntryId: '', arenaPoints: 0, arenaWins: 0, arenaLosses: 0, arenaDormant: [],
  };
}

// A newcomer is dressed simply and finds something better, and a horse, in the bag.
export const newRecord = (owner) => ({
  items: [
    ...['armor', 'weapon', 'boots'].map((type) => newItem(owner, type, { isEquipped: true })),
    newItem(owner, 'helmet', { evolved: 1 }), newItem(owner, 'cloak', { evolved: 1 }), newItem(owner, 'weapon', { evolved: 2 }),
    newItem(owner, 'food', { evolved: 4, quantity: 5 }), newItem(owner, 'rope', { quantity: 2 }),
  ],
  mounts: [newMount(owner, 'horse'), newMount(owner, 'wolf', { evolved: 1 })],
});

// What is worn and ridden makes its owner stronger.
export const stats = ({ record: { items, mounts } }) => [
  ...items.filter((item) => item.isEquipped).flatMap((item) => item.stats),
  ...mounts.filter((mount) => mount.isEquipped).flatMap((mount) => mount.ext_effect),
];

export const info = () => ({
  statConfigs: STAT_CONFIGS,
  evolveRates: { craft: 20, breed: 15, twin: 5, lineCap: 12, mountLineCap: 0, claimFed: 65, claimUnfed: 30 },
});

// Puts something into the bag; a stack takes more of its kind. Returns the item as it is then.
export function addToBag(player, itemType, quantity, evolved = 0) {
  const { items } = player.record;
  const stack = isStack(itemType)
    && items.find((item) => item.itemType === itemType && (!STACKS_BY_TIER.includes(itemType) || item.evolved === evolved));
  if (stack) {
    stack.quantity += quantity;
    return stack;
  }
  const item = newItem(player.username, itemType, { evolved, quantity });
  items.push(item);
  return item;
}

// There is no bag to look into yet. So nobody carries more than this, and of equipment only what is better than the
// worn piece, which is put on at once.
const BAG_PLACES = 100;

export function isWorthKeeping({ record: { items } }, itemType, evolved) {
  if (!isEquipment(itemType)) return isStack(itemType) || items.length < BAG_PLACES;
  const worn = items.find((item) => item.isEquipped && item.itemType === itemType);
  return !worn || worn.evolved < evolved;
}

export function wearFinds(player, finds) {
  const pieces = finds.filter(({ itemType }) => isEquipment(itemType));
  if (pieces.length === 0) return;
  wardrobe(player, ({ items }) => pieces.forEach(({ id }) => putOn(player, items, id)));
  sendItems(player);
}

export function ride(player, mount) {
  wardrobe(player, ({ mounts }) => putOn(player, mounts, mount.id));
  sendMounts(player);
}

export const sellPrice = (itemType, evolved) => (isEquipment(itemType) ? 25 : SELL_PRICES[itemType] ?? 1) * (evolved + 1);

// What others hear when a piece or a mount is put on or taken off.
function tellEquip(player, thing, isMount, isEquip) {
  player.world.tell(player.map, 'remotePlayerEquip', {
    username: player.username, isMount, isEquip, type: isMount ? thing.mount.type : thing.itemType, evolved: thing.evolved,
    stats: isMount ? thing.ext_effect : thing.stats, evoStats: isMount ? thing.evo_effect : thing.evoStats,
    activeSet: thing.activeSet ?? 0, outfitId: thing.outfitId ?? '', owned: false,
    evoRarity: isMount ? thing.evo_rarity : thing.evoRarity,
  }, player);
}

function takeOff(player, list, id) {
  const thing = list.find((one) => one.id === id && one.isEquipped);
  if (!thing) return;
  thing.isEquipped = false;
  tellEquip(player, thing, list === player.record.mounts, false);
}

// One piece for each place, one mount at a time: whatever was there comes off first.
function putOn(player, list, id) {
  const isMount = list === player.record.mounts;
  const thing = list.find((one) => one.id === id);
  if (!thing || thing.isEquipped || !(isMount || isEquipment(thing.itemType))) return;
  for (const other of list) {
    if (other.isEquipped && (isMount || other.itemType === thing.itemType)) takeOff(player, list, other.id);
  }
  thing.isEquipped = true;
  tellEquip(player, thing, isMount, true);
}

function wardrobe(player, change) {
  change(player.record);
  player.refreshStats();
  player.tellStats();
}

function select(list, id, isSelected) {
  const thing = list.find((one) => one.id === id);
  if (thing) thing.isSelected = isSelected;
}

export const sendItems = (player) => player.send('load_player_items', { items: player.record.items });
export const sendMounts = (player) => player.send('load_player_mount', { playerMounts: player.record.mounts });

export const replay = [{ progress: 0.25, step: 'inventory', tell: sendItems }, { progress: 0.35, step: 'mounts', tell: sendMounts }];

export const answers = {
  request_player_items: (world, player) => sendItems(player),

  equip_item: (world, player, { equipItemId, unEquipItemId }) => wardrobe(player, ({ items }) => {
    takeOff(player, items, unEquipItemId);
    putOn(player, items, equipItemId);
  }),
  unequip_item: (world, player, { id }) => wardrobe(player, ({ items }) => takeOff(player, items, id)),
  equip_mount: (world, player, { equipMountId, unEquipMountId }) => wardrobe(player, ({ mounts }) => {
    takeOff(player, mounts, unEquipMountId);
    putOn(player, mounts, equipMountId);
  }),
  unequip_mount: (world, player, { id }) => wardrobe(player, ({ mounts }) => takeOff(player, mounts, id)),

  select_item: (world, player, { id }) => select(player.record.items, id, true),
  unselect_item: (world, player, { id }) => select(player.record.items, id, false),
  select_mount: (world, player, { id }) => select(player.record.mounts, id, true),
  unselect_mount: (world, player, { id }) => select(player.record.mounts, id, false),

  sell_item(world, player, { itemId, isMount, quantity }) {
    const list = isMount ? player.record.mounts : player.record.items;
    const thing = list.find((one) => one.id === itemId);
    const answer = (success, priceAdded, message) => player.send('sell_item_result', {
      success, itemId, isMount: Boolean(isMount), priceAdded, currencyType: 'gold', newTotal: player.record.gold, message,
    });
    if (!thing) return answer(false, 0, 'item_not_found');
    if (thing.isEquipped) return answer(false, 0, 'item_equipped');
    const count = isMount ? 1 : Math.min(Math.max(Math.trunc(quantity) || 1, 1), thing.quantity);
    const priceAdded = isMount ? 200 * (thing.evolved + 1) : sellPrice(thing.itemType, thing.evolved) * count;
    thing.quantity -= count;
    if (isMount || thing.quantity <= 0) list.splice(list.indexOf(thing), 1);
    player.record.gold += priceAdded;
    world.store.changed();
    answer(true, priceAdded, '');
  },

  // Another player's figure is dressed from these two lists; they are told apart by the owner's name.
  loadPlayerRemoteData(world, player, { remotePlayerName }) {
    const other = world.players.get(remotePlayerName);
    if (!other) return;
    player.send('playerRemoteItems', { items: other.record.items.filter((item) => item.isEquipped) });
    player.send('playerRemoteMounts', { playerMounts: other.record.mounts.filter((mount) => mount.isEquipped) });
  },
};

export const controls = {
  // {username, type, evolved?, quantity?}: something for the bag.
  give(world, { type, evolved = 0, quantity = 1 }, player) {
    if (!data.items.has(type)) throw new Error(`there is no item "${type}"`);
    const { id } = addToBag(player, type, quantity, evolved);
    world.store.changed();
    sendItems(player);
    return { id };
  },
};
