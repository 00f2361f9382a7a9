// What falls from monsters and tiles, how it reaches a player, and the piles that lie on the ground.
import crypto from 'node:crypto';
import { between, wholeBetween } from './chance.mjs';
import { addToBag, isEquipment, isWorthKeeping, sellPrice, wearFinds } from './items.mjs';

const PILE_SECONDS = 10;  // not long, since no client can pick up yet
const PICKUP_SECONDS = 0.8;
const PICKUP_REACH = 1.6;  // the client counts 0.8; a little is lost on the way

// Draws from a loot table; each row falls on its own.
export function rollLoot(table) {
  return table.filter((row) => Math.random() < row.dropChance).map((row) => ({
    kind: row.kind, type: row.type, amount: wholeBetween(row.minAmount, row.maxAmount),
    evolved: row.randomEvolved ? wholeBetween(0, row.evolvedMax) : row.evolvedFixed ?? 0,
  }));
}

// Gives rewards to a player and tells the client what came in. What is not worth keeping is sold.
export function giveLoot(player, rewards) {
  if (rewards.length === 0) return;
  const { record, world } = player;
  const autoSell = player.autoFarm?.active ? player.autoFarm.saved.config.sell : [];
  const rows = [];
  let sold = 0;
  for (const { kind, type, amount, evolved } of rewards) {
    if (kind === 'currency') {
      record[type] += amount;
      rows.push({ itemType: type, quantity: amount, evolved: 0 });
    } else if (autoSell.includes(type) || !isWorthKeeping(player, type, evolved)) {
      sold += sellPrice(type, evolved) * amount;
    } else {
      rows.push(addToBag(player, type, amount, evolved));
    }
  }
  if (rows.length > 0) player.send('lootDropItem', { items: rows });
  wearFinds(player, rows);
  if (sold > 0) {
    record.gold += sold;
    player.send('sell_item_result', {
      success: true, itemId: '', isMount: false, priceAdded: sold, currencyType: 'gold', newTotal: record.gold, message: '',
    });
  }
  // The loot message shows a gain but no balance; only a new profile carries that.
  if (rewards.some(({ kind }) => kind === 'currency')) player.sendProfile();
  world.store.changed();
}

const describePile = (pile) => ({ ...pile.loot, remainSeconds: Math.max(0, (pile.until - Date.now()) / 1000) });

const sendPiles = (player) => player.send('ground_loot_list', { items: [...player.map.loot.values()].map(describePile) });

export const replay = [{ progress: 0.97, tell: sendPiles }];

// Throws items out around a point, for everyone to pick up. What is left goes to whoever they fell to.
export function scatterLoot(world, map, x, y, rewards, droppedBy) {
  for (const { type, amount, evolved } of rewards) {
    const angle = between(0, 2 * Math.PI);
    const pile = {
      until: Date.now() + PILE_SECONDS * 1000, takenBy: null,
      loot: {
        id: crypto.randomUUID(), itemType: type, evolved, quantity: amount, isEquipment: isEquipment(type),
        pickupSeconds: PICKUP_SECONDS, droppedBy,
        x: map.clamp(x + Math.cos(angle) * 1.8), y: map.clamp(y + Math.sin(angle) * 1.2), fromX: x, fromY: y,
      },
    };
    map.loot.set(pile.loot.id, pile);
    world.tell(map, 'ground_loot_spawned', describePile(pile));
  }
}

function takePile(world, map, { loot }, player, reason) {
  map.loot.delete(loot.id);
  world.tell(map, 'ground_loot_removed', { id: loot.id, reason });
  if (player) giveLoot(player, [{ kind: 'item_drop', type: loot.itemType, amount: loot.quantity, evolved: loot.evolved }]);
}

export function step(world, map, now) {
  for (const [id, pile] of map.loot) {
    if (now >= pile.until) {
      takePile(world, map, pile, world.players.get(pile.loot.droppedBy), 'expired');
    } else if (pile.takenBy && now >= pile.takenAt) {
      const player = pile.takenBy;
      pile.takenBy = null;
      const isHere = world.players.get(player.username) === player && player.map === map && !player.isDead
        && Math.hypot(player.x - pile.loot.x, player.y - pile.loot.y) <= PICKUP_REACH;
      player.send('ground_loot_pickup_result', { id, ok: isHere, reason: isHere ? '' : 'too_far' });
      if (isHere) takePile(world, map, pile, player, 'picked');
    }
  }
}

export const answers = {
  ground_loot_pickup_start(world, player, { id }) {
    const pile = player.map.loot.get(id);
    if (!pile) return player.send('ground_loot_pickup_result', { id, ok: false, reason: 'gone' });
    if (pile.takenBy && pile.takenBy !== player) return player.send('ground_loot_pickup_result', { id, ok: false, reason: 'taken' });
    pile.takenBy = player;
    pile.takenAt = Date.now() + PICKUP_SECONDS * 1000;
  },
  ground_loot_pickup_cancel(world, player, { id }) {
    const pile = player.map.loot.get(id);
    if (pile?.takenBy === player) pile.takenBy = null;
  },
};
