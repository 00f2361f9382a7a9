// What falls from monsters and tiles, how it reaches a player, and the piles that lie on the ground.
import crypto from 'node:crypto';
import { between, oneOf, wholeBetween } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { goldFactor } from '../world/golden.mjs';
import { addToBag, isEquipment, isSpare, newItem, sendItems, takeFromBag } from './items.mjs';
import { log } from '../world/logs.mjs';
import { sellPrice } from './prices.mjs';

const PILE_SECONDS = 60;
const PICKUP_SECONDS = 0.8;
const PICKUP_REACH = 1.6;  // the client counts 0.8; a little is lost on the way

// Draws from a loot table; each row falls on its own, and gold double in a golden hour.
export function rollLoot(world, table) {
  return table.filter((row) => Math.random() < row.dropChance).map((row) => ({
    kind: row.kind, type: row.type, amount: wholeBetween(row.minAmount, row.maxAmount) * (row.type === 'gold' ? goldFactor(world) : 1),
    evolved: row.randomEvolved ? wholeBetween(0, row.evolvedMax) : row.evolvedFixed ?? 0,
  }));
}

const tellFull = (player) => player.notify('msg.bag_full');

// Gives rewards to a player and tells the client what came in. What the bag has no place for falls to the ground.
export function giveLoot(player, rewards) {
  if (rewards.length === 0 || player.isBot) return;
  const { record, username, world } = player;
  const autoSell = player.autoFarm?.active ? player.autoFarm.saved.config.sell : [];
  const rows = new Set();
  const fallen = [];
  let sold = 0;
  for (const reward of rewards) {
    const { kind, type, amount, evolved } = reward;
    if (kind === 'currency') {
      record[type] += amount;
      rows.add({ itemType: type, quantity: amount, evolved: 0 });
    } else if (autoSell.includes(type)) {
      sold += sellPrice(newItem(username, type, { evolved })).amount * amount;
    } else {
      const grown = addToBag(player, type, amount, evolved);
      if (!grown) fallen.push(reward);
      for (const row of grown ?? []) rows.add(row);
    }
  }
  if (rows.size > 0) player.send('lootDropItem', { items: [...rows] });
  if (sold > 0) {
    record.gold += sold;
    player.send('sell_item_result', {
      success: true, itemId: '', isMount: false, priceAdded: sold, currencyType: 'gold', newTotal: record.gold, message: '',
    });
  }
  // The loot message shows a gain but no balance; only a new profile carries that.
  if (rewards.some(({ kind }) => kind === 'currency')) player.sendProfile();
  if (fallen.length > 0) {
    tellFull(player);
    scatterLoot(world, player.map, player.x, player.y, fallen, username);
  }
  world.store.changed();
}

// On a brutal map whoever falls leaves one stack of the bag behind, for anybody to take. Returns it for the log.
export function dropOfFallen(player) {
  const { world, map, record, username } = player;
  const loose = record.items.filter((row) => isSpare(row) && data.items.get(row.itemType).stackable);
  if (player.isBot || map.rules.lootMode !== 'brutal' || loose.length === 0) return null;
  const row = oneOf(loose);
  const { itemType: type, evolved, quantity } = row;
  takeFromBag(player, row, quantity);
  sendItems(player);
  scatterLoot(world, map, player.x, player.y, [{ type, amount: quantity, evolved }], username);
  return { t: type, e: evolved, q: quantity };
}

const describePile = (pile) => ({ ...pile.loot, remainSeconds: Math.max(0, (pile.until - Date.now()) / 1000) });

const sendPiles = (player) => player.send('ground_loot_list', { items: [...player.map.loot.values()].map(describePile) });

export const replay = [{ progress: 0.97, tell: sendPiles }];

// Monsters throw down what they carried. Wood, iron and the like are worth no walk and go to the winner at once.
export const isThrown = ({ kind, type }) => kind === 'item_drop' && data.items.get(type).category !== 'resource';

// Throws items out around a point, for everyone to pick up.
export function scatterLoot(world, map, x, y, rewards, droppedBy, reach = 1) {
  for (const { type, amount, evolved } of rewards) {
    const angle = between(0, 2 * Math.PI);
    const pile = {
      until: Date.now() + PILE_SECONDS * 1000, takenBy: null,
      loot: {
        id: crypto.randomUUID(), itemType: type, evolved, quantity: amount, isEquipment: isEquipment(type),
        pickupSeconds: PICKUP_SECONDS, droppedBy,
        ...map.clamp({ x: x + Math.cos(angle) * 1.8 * reach, y: y + Math.sin(angle) * 1.2 * reach }), fromX: x, fromY: y,
      },
    };
    map.loot.set(pile.loot.id, pile);
    world.tell(map, 'ground_loot_spawned', describePile(pile));
  }
}

function removePile(world, map, { loot: { id } }, reason) {
  map.loot.delete(id);
  world.tell(map, 'ground_loot_removed', { id, reason });
}

const refusePickup = (player, { id }, reason = 'refused') => player.send('ground_loot_pickup_result', { id, ok: false, reason });

// The end of a pickup: whoever bent down gets the pile, if still there and with a place for it.
function pickUp(world, map, pile) {
  const { loot, takenBy: player } = pile;
  pile.takenBy = null;
  const isHere = world.players.get(player.username) === player && player.map === map && !player.isDead
    && Math.hypot(player.x - loot.x, player.y - loot.y) <= PICKUP_REACH;
  if (!isHere) return refusePickup(player, loot, 'too_far');
  const rows = player.isBot ? [] : addToBag(player, loot.itemType, loot.quantity, loot.evolved);
  if (!rows) {
    tellFull(player);
    return refusePickup(player, loot, 'full');
  }
  player.send('ground_loot_pickup_result', { id: loot.id, ok: true, reason: '' });
  removePile(world, map, pile, 'picked');
  player.send('lootDropItem', { items: rows });
  if (!player.isBot) log(world, player.record, 'loot', { items: [{ t: loot.itemType, e: loot.evolved, q: loot.quantity }] });
}

export function step(world, map, now) {
  for (const pile of map.loot.values()) {
    if (pile.takenBy && now >= pile.takenAt) pickUp(world, map, pile);
    else if (now >= pile.until) removePile(world, map, pile, 'expired');
  }
}

export const answers = {
  ground_loot_pickup_start(world, player, { id }) {
    const pile = player.map.loot.get(id);
    if (!pile) return refusePickup(player, { id }, 'gone');
    if (pile.takenBy && pile.takenBy !== player) return refusePickup(player, { id }, 'taken');
    pile.takenBy = player;
    pile.takenAt = Date.now() + PICKUP_SECONDS * 1000;
  },
  ground_loot_pickup_cancel(world, player, { id }) {
    const pile = player.map.loot.get(id);
    if (pile?.takenBy === player) pile.takenBy = null;
  },
};

export const refusals = { ground_loot_pickup_start: refusePickup };

export const controls = {
  // {username, type, quantity?, evolved?, reach?}: something falls beside a player; without any reach, at his feet.
  drop(world, { type, quantity = 1, evolved = 0, reach = 1 }, { map, x, y }) {
    if (!data.items.has(type)) throw new Error(`there is no item "${type}"`);
    scatterLoot(world, map, x, y, [{ type, amount: quantity, evolved }], '', reach);
  },
  // {username, type}: the player stands on what lies there of a type, unless it fell at his feet and is his.
  standOn(world, { type }, player) {
    const pile = [...player.map.loot.values()].find(({ loot }) => loot.itemType === type);
    if (!pile && player.record.items.some(({ itemType }) => itemType === type)) return;
    if (!pile) throw new Error(`no "${type}" lies here`);
    player.moveTo(pile.loot.x, pile.loot.y);
  },
};
