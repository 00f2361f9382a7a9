// The market, where players sell to each other for red diamonds. What is for sale stays with its owner; of stones one
// leaves its stack.
import crypto from 'node:crypto';
import { addToBag, BAG_PLACES, sendItems, sendMounts, takeFromBag } from '../things/items.mjs';
import { log, named } from '../world/logs.mjs';
import { listingFee, listingRange } from '../things/prices.mjs';
import { sendOutfits } from '../things/wardrobe.mjs';

const PAGE_AT_MOST = 50;

// By a listing's type: where its thing is kept, who is told of it, by which key a request names it, and what a buyer sees.
const KINDS = {
  item: {
    list: 'items', send: sendItems, idKey: 'playerItemId',
    describe: ({ itemType, itemName, evolved, stats, extEffects, evoRarity }) => ({ itemType, itemName, evolved, stats, extEffects, rarity: evoRarity }),
  },
  mount: {
    list: 'mounts', send: sendMounts, idKey: 'playerMountId',
    describe({ mount, evolved, is_baby, stage_index, stage_total, countdown_seconds, ...thing }) {
      const { gender, allowBreed, phase, ext_effect, baby_effect, evo_effect, evo_rarity } = thing;
      return {
        itemName: mount.name, mount: { type: mount.type }, mountEvolved: evolved, gender, allowBreed, isBaby: Boolean(is_baby), stageIndex: stage_index,
        stageTotal: stage_total, phase, countdownSeconds: countdown_seconds, ext_effect, baby_effect, evo_effect, evo_rarity,
      };
    },
  },
  outfit: {
    list: 'outfits', send: sendOutfits, idKey: 'playerOutfitId',
    describe: ({ name, slots }) => ({ itemName: name, outfitSlots: slots }),
  },
};

const listings = ({ store }) => (store.shared.listings ??= []);

function thingOf({ store }, { seller, type, thing, thingId }) {
  return thing ?? store.players.get(seller)?.[KINDS[type].list].find(({ id }) => id === thingId);
}

// All that is for sale, also what nobody can buy yet. Whoever left the game took his things along.
export function allListings(world) {
  if (!listings(world).every((listing) => thingOf(world, listing))) {
    world.store.shared.listings = listings(world).filter((listing) => thingOf(world, listing));
  }
  return listings(world);
}

// His stones, too, which have left their stacks.
export function removed(world, username) {
  world.store.shared.listings = listings(world).filter(({ seller }) => seller !== username);
}

const isOpen = ({ opensAt }) => !(opensAt > Date.now());

export function offer(world, listing) {
  listings(world).push({ id: crypto.randomUUID(), createdAt: new Date().toISOString(), ...listing });
  world.store.changed();
}

export function remove(world, listing) {
  listings(world).splice(listings(world).indexOf(listing), 1);
  world.store.changed();
}

// The seller hears of it at once, or finds it when he comes back.
function paySeller(world, { seller, type, price, thingId }, thing) {
  const record = world.store.players.get(seller);
  if (!record) return;
  const { list, send } = KINDS[type];
  record.red_diamond += price;
  record[list] = record[list].filter(({ id }) => id !== thingId);
  log(world, record, 'market_sold', { items: [named(thing, thing.quantity)], received: price });
  const player = world.players.get(seller);
  if (!player) return;
  send(player);
  player.sendProfile();
  player.notify('msg.market.sold', price);
}

// To a player, or to somebody whose purse nobody counts.
export function sell(world, listing, buyer) {
  const thing = thingOf(world, listing);
  remove(world, listing);
  paySeller(world, listing, thing);
  if (!buyer) return;
  const { record, username } = buyer;
  record.red_diamond -= listing.price;
  log(world, record, 'market_buy', { items: [named(thing, thing.quantity)], price: listing.price });
  if (listing.type === 'item') addToBag(buyer, thing.itemType, thing.quantity, thing.evolved);
  else record[KINDS[listing.type].list].push({ ...thing, playerId: username, isMarketListed: false, ...(thing.isSelected && { isSelected: false }) });
}

function findThing({ record }, request) {
  const [type, { list, idKey }] = Object.entries(KINDS).find(([, kind]) => request[kind.idKey]) ?? ['item', KINDS.item];
  return { type, thing: record[list].find(({ id }) => id === request[idKey]) };
}

// Back to its owner, who is the player.
function withdraw(player, thing, listing) {
  thing.isMarketListed = false;
  if (listing) remove(player.world, listing);
  log(player.world, player.record, 'market_cancel', { items: [named(thing, thing.quantity)] });
}

// The client says nothing of what was refused, so a notice does.
const refuseWith = (result) => (player, request, key = 'msg.refused', ...details) => {
  player.send(result, { success: false, message: key });
  player.notify(key, ...details);
};
const refusePurchase = refuseWith('market_buy_result');
const refuseListing = refuseWith('market_list_result');
const refuseWithdrawal = refuseWith('market_delist_result');
const refuseCancelling = refuseWith('market_cancel_result');

export const answers = {
  market_browse(world, player, { type, limit, offset }) {
    const wanted = allListings(world).filter((listing) => !type || listing.type === type);
    const open = wanted.filter(isOpen);
    const first = Math.max(Math.trunc(offset) || 0, 0);
    const page = open.slice(first, first + Math.min(Math.max(Math.trunc(limit) || 0, 0), PAGE_AT_MOST));
    player.send('market_browse_result', {
      total: open.length, available: open.length, waiting: wanted.length - open.length,
      listings: page.map((listing) => {
        const { id, type: kind, price, sellerName, createdAt } = listing;
        return { id, type: kind, price, sellerName, createdAt, ...KINDS[kind].describe(thingOf(world, listing)) };
      }),
    });
  },

  market_buy(world, player, request) {
    const { record, username } = player;
    const listing = allListings(world).find(({ id }) => id === request.listingId);
    if (!listing || !isOpen(listing)) return refusePurchase(player, request, 'msg.market.gone');
    if (listing.seller === username) return refusePurchase(player, request, 'msg.market.own');
    if (record.red_diamond < listing.price) return refusePurchase(player, request, 'msg.not_enough_red_diamond');
    if (listing.type === 'item' && record.items.length >= BAG_PLACES) return refusePurchase(player, request, 'msg.bag_full');
    sell(world, listing, player);
    player.send('market_buy_result', { success: true, message: '' });
    KINDS[listing.type].send(player);
    player.sendProfile();
  },

  market_list(world, player, request) {
    const { type, thing } = findThing(player, request);
    const price = Math.trunc(request.price);
    const range = thing && listingRange(thing);
    if (!range || thing.isEquipped || thing.isActive || thing.isMarketListed || thing.arenaEntryId) return refuseListing(player, request);
    if (!(price >= range.min && price <= range.max)) return refuseListing(player, request, 'msg.market.list_fail_price_invalid', range.min, range.max);
    const fee = listingFee(thing, price);
    if (player.record.red_diamond < fee) return refuseListing(player, request, 'msg.not_enough_red_diamond');
    const listing = { seller: player.username, sellerName: player.record.displayName, type, price };
    const isStone = thing.itemType === 'stone';
    if (isStone) takeFromBag(player, thing);
    else thing.isMarketListed = true;
    offer(world, isStone ? { ...listing, thing: { ...thing, id: crypto.randomUUID(), quantity: 1 } } : { ...listing, thingId: thing.id });
    player.record.red_diamond -= fee;
    log(world, player.record, 'market_list', { items: [named(thing, isStone ? 1 : thing.quantity)], price, fee });
    player.sendProfile();
    const { id, quantity, evolved } = thing;
    player.send('market_list_result', { success: true, message: '', ...(isStone && { stoneStack: { id, quantity, evolved } }) });
    player.notify('msg.market.listed');
  },

  market_delist(world, player, request) {
    const { thing } = findThing(player, request);
    if (!thing?.isMarketListed) return refuseWithdrawal(player, request);
    withdraw(player, thing, listings(world).find(({ thingId }) => thingId === thing.id));
    player.send('market_delist_result', { success: true, message: '' });
  },

  // By the listing in place of the thing: a stone has left its stack, and comes back into the bag.
  market_cancel(world, player, request) {
    const listing = allListings(world).find(({ id, seller }) => id === request.listingId && seller === player.username);
    if (!listing) return refuseCancelling(player, request);
    const { type, thing } = listing;
    if (thing && !addToBag(player, thing.itemType, thing.quantity, thing.evolved)) return refuseCancelling(player, request, 'msg.bag_full');
    withdraw(player, thingOf(world, listing), listing);
    KINDS[type].send(player);
    player.send('market_cancel_result', { success: true, message: '' });
  },
};

export const refusals = { market_buy: refusePurchase, market_list: refuseListing, market_delist: refuseWithdrawal };
