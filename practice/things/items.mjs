// Items and mounts: what a player owns, and the bag it lies in. What can be done with it is told in equipment.mjs,
// food.mjs, babies.mjs, trade.mjs and loadouts.mjs.
import crypto from 'node:crypto';
import { oneOf } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { STAT_CONFIGS } from './lines.mjs';

export const BAG_PLACES = 300;  // rows of items, worn ones too

// Things of these kinds differ by tier, of other kinds not.
const STACKS_BY_TIER = ['food', 'stone', 'herb', 'seed'];

// What a thing has at its first tier; every further tier adds as much again.
const STATS = {
  helmet: { Armor: 3, Health: 10 }, armor: { Armor: 5, Health: 20 }, cloak: { Speed: 6, Counter: 2 },
  weapon: { Damage: 6, Critical: 2 }, boots: { Speed: 8, Armor: 2 }, rune: { Damage: 2, Armor: 1, Speed: 1 }, potion: { HealHp: 60 },
  soup: { Armor: 4, Speed: 6, LifeSteal: 2 },
};

// In percent, but for the caps.
export const EVOLVE_RATES = { craft: 20, breed: 15, twin: 5, lineCap: 12, mountLineCap: 0, claimFed: 65, claimUnfed: 30 };

export const [FEMALE, MALE] = [0, 1];

const MOUNT_SPEED = { horse: 45, wolf: 55, unicorn: 65, tiger: 70 };

export const isEquipment = (itemType) => Boolean(data.items.get(itemType)?.slot);
const isForQuickBar = (itemType) => isEquipment(itemType) || itemType === 'soup' || itemType === 'potion';
const scaled = (stats, tier) => Object.entries(stats ?? {}).map(([key, value]) => ({ key, value: value * (tier + 1) }));

// How much lies in one row; what is more begins another. No row holds more than a cell of the client's bag shows: those of
// potions and soups bear no number.
function rowHolds(itemType) {
  if (itemType === 'rope') return 10;
  return data.items.get(itemType).stackable ? 50 : 1;
}

// `fields` are those of the protocol, and take the place of what a new one has.
export function newItem(owner, itemType, fields = {}) {
  const { evolved = 0 } = fields;
  return {
    id: crypto.randomUUID(), itemId: `${itemType}_${evolved}`, playerId: owner, quantity: 1, isEquipped: false, isSelected: false,
    stats: scaled(STATS[itemType], evolved), pos: 0, itemName: data.titleOf(itemType), itemDescription: '', itemType, evolved,
    canSelected: isForQuickBar(itemType), evoStats: [], activeSet: 0, evoRarity: 'common', countRefine: 0, outfitId: '',
    is_hatching: false, isMarketListed: false, owned: false, canCraftEquipment: itemType === 'rune' || (isEquipment(itemType) && evolved === 0), ext_effect: 0,
    extEffects: itemType === 'soup' ? scaled(STATS.soup, evolved) : [], ...fields,
  };
}

export function newMount(owner, type, fields = {}) {
  const { evolved = 0 } = fields;
  const speed = MOUNT_SPEED[type] ?? 40;
  return {
    id: crypto.randomUUID(), playerId: owner, mount: { id: type, name: data.titleOf(type), health: 200, speed, type, stats: [] },
    isPet: false, isSelected: false, isEquipped: false, evolved, gender: oneOf([FEMALE, MALE]), ext_effect: [{ key: 'Speed', value: speed * (1 + evolved * 0.2) }],
    baby_effect: [], evo_effect: evolved > 0 ? [{ key: 'Health', value: 10 }] : [], evo_rarity: evolved > 0 ? 'rare' : 'common',
    stage_index: 0, stage_total: 0, phase: 0, countdown_seconds: 0, is_baby: 0, baby_quest: null,
    allowBreed: true, isMarketListed: false, isBred: false, isRaised: false,
    arenaEligible: true, arenaEntryId: '', arenaPoints: 0, arenaWins: 0, arenaLosses: 0, arenaDormant: [], ...fields,
  };
}

// A newcomer is dressed simply and finds something better, a horse, and what a first soup and a first piece are made of, in the
// bag.
export const newRecord = (owner) => ({
  items: [
    ...['armor', 'weapon', 'boots'].map((type) => newItem(owner, type, { isEquipped: true })),
    newItem(owner, 'weapon', { evolved: 2 }), newItem(owner, 'helmet', { evolved: 1 }), newItem(owner, 'cloak', { evolved: 1 }),
    newItem(owner, 'potion'), newItem(owner, 'food', { evolved: 4, quantity: 5 }), newItem(owner, 'rope', { quantity: 2 }),
    newItem(owner, 'armor'), newItem(owner, 'rune'),
  ],
  mounts: [newMount(owner, 'horse'), newMount(owner, 'wolf', { evolved: 1 })],
});

export const info = () => ({ statConfigs: STAT_CONFIGS, evolveRates: EVOLVE_RATES });

// Neither worn nor at hand on the quick bar nor for sale nor in the arena: only such things are used up.
export const isSpare = ({ isEquipped, isSelected, isMarketListed, arenaEntryId }) => !isEquipped && !isSelected && !isMarketListed && !arenaEntryId;

// The rows of its kind that have room for something, and how many new ones take the rest.
function findRoom({ record: { items } }, itemType, quantity, evolved) {
  const holds = rowHolds(itemType);
  const rows = items.filter((row) => row.itemType === itemType && (row.evolved === evolved || !STACKS_BY_TIER.includes(itemType))
    && row.quantity < holds && isSpare(row));
  const room = rows.reduce((sum, row) => sum + holds - row.quantity, 0);
  return { rows, newRows: Math.ceil(Math.max(quantity - room, 0) / holds) };
}

// Whether things of different kinds fit into the bag together.
export const hasRoomFor = (player, things) => (
  player.record.items.length + things.reduce((sum, { itemType, quantity, evolved }) => sum + findRoom(player, itemType, quantity, evolved).newRows, 0) <= BAG_PLACES);

// Puts something into the bag: into rows of its kind that have room, then into new ones. Returns the rows that hold more
// now, or null when not all of it fits.
export function addToBag(player, itemType, quantity, evolved = 0) {
  const { username, record: { items } } = player;
  const holds = rowHolds(itemType);
  const { rows, newRows } = findRoom(player, itemType, quantity, evolved);
  if (newRows > BAG_PLACES - items.length) return null;
  for (let count = 0; count < newRows; count++) rows.push(newItem(username, itemType, { evolved, quantity: 0 }));
  items.push(...rows.slice(rows.length - newRows));
  let rest = quantity;
  return rows.filter((row) => {
    const part = Math.min(rest, holds - row.quantity);
    row.quantity += part;
    rest -= part;
    return part > 0;
  });
}

export function takeFromBag({ record: { items } }, row, quantity = 1) {
  row.quantity -= quantity;
  if (row.quantity <= 0) items.splice(items.indexOf(row), 1);
}

const isLike = (row) => (other) => isSpare(other) && other.itemType === row.itemType && other.evolved === row.evolved;
const sum = (rows, count) => rows.reduce((total, one) => total + count(one), 0);

// Clients show all rows of a kind as one stack, and name it by one of them: that one first.
const stackOf = (list, row) => (rowHolds(row.itemType) === 1 ? [row] : [row, ...list.filter((other) => other !== row && isLike(row)(other))]);
export const countStack = ({ record: { items } }, row) => sum(stackOf(items, row), ({ quantity }) => quantity);
export const takeFromStack = ({ record: { items } }, row, quantity) => takeRows(items, stackOf(items, row), quantity);

// Returns the rows that it took something from.
function takeRows(list, rows, quantity) {
  let rest = quantity;
  return rows.filter((row) => {
    const part = Math.min(rest, row.quantity);
    row.quantity -= part;
    rest -= part;
    if (row.quantity === 0) list.splice(list.indexOf(row), 1);
    return part > 0;
  });
}

// Moves so many of a row's kind from one list to another, of this row first: there, rows that have room fill up, then new
// ones begin, with ids of their own. Returns how many; 0 when they don't all fit.
export function moveItems(from, to, row, quantity, places) {
  const holds = rowHolds(row.itemType);
  const sources = stackOf(from, row);
  const open = to.filter((other) => isLike(row)(other) && other.quantity < holds);
  const amount = Math.floor(Math.min(quantity, sum(sources, (one) => one.quantity)));
  const room = sum(open, (one) => holds - one.quantity) + (places - to.length) * holds;
  if (!(amount >= 1 && amount <= room)) return 0;
  takeRows(from, sources, amount);
  for (let rest = amount; rest > 0;) {
    const target = open.shift() ?? { ...row, id: crypto.randomUUID(), quantity: 0 };
    if (!to.includes(target)) to.push(target);
    const part = Math.min(rest, holds - target.quantity);
    target.quantity += part;
    rest -= part;
  }
  return amount;
}

// Something made by hand, in a row of its own.
export function addMade({ username, record: { items } }, itemType, fields) {
  const item = newItem(username, itemType, fields);
  items.push(item);
  return item;
}

const spareRows = ({ record: { items } }, itemType, evolved) => (
  items.filter((row) => row.itemType === itemType && (evolved === undefined || row.evolved === evolved) && isSpare(row)));

// Of one tier, or of all.
export const countSpare = (player, itemType, evolved) => spareRows(player, itemType, evolved).reduce((sum, row) => sum + row.quantity, 0);

export const findSpare = ({ record: { items } }, itemType, id) => (
  items.find((row) => row.id === id && row.itemType === itemType && isSpare(row)));

// From as many rows as needed: whoever calls has counted.
export const takeSpare = (player, itemType, quantity, evolved) => takeRows(player.record.items, spareRows(player, itemType, evolved), quantity);

export const sendItems = (player) => player.send('load_player_items', { items: player.record.items });
export const sendMounts = (player) => player.send('load_player_mount', { playerMounts: player.record.mounts });

export const replay = [{ progress: 0.25, step: 'inventory', tell: sendItems }, { progress: 0.35, step: 'mounts', tell: sendMounts }];

export const answers = {
  request_player_items: (world, player) => sendItems(player),

  // Another player's figure is dressed from these two lists; they are told apart by the owner's name.
  loadPlayerRemoteData(world, player, { remotePlayerName }) {
    const other = world.players.get(remotePlayerName);
    if (!other) return;
    player.send('playerRemoteItems', { items: other.record.items.filter((item) => item.isEquipped) });
    player.send('playerRemoteMounts', { playerMounts: other.record.mounts.filter((mount) => mount.isEquipped) });
  },
};
