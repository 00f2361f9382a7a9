// Selling things to the game, and putting them up for sale to other players.
import crypto from 'node:crypto';
import { takeFromBag } from './items.mjs';
import { listingFee, listingRange, sellPrice } from './prices.mjs';

const refuseSale = (player, { itemId, isMount }, message = 'refused') => player.send('sell_item_result', {
  success: false, itemId, isMount: Boolean(isMount), priceAdded: 0, currencyType: 'gold', newTotal: player.record.gold, message,
});
const refuseListing = (player, request, message = 'refused') => player.send('market_list_result', { success: false, message });
const refuseWithdrawal = (player, request, message = 'refused') => player.send('market_delist_result', { success: false, message });

// What is for sale on all maps; it stays in its owner's bag, but for stones.
const listings = ({ store }) => (store.shared.listings ??= []);

function pay(player, fee) {
  player.record.red_diamond -= fee;
  player.sendProfile();
}

function findThing({ record }, { playerItemId, playerMountId }) {
  return playerMountId ? record.mounts.find(({ id }) => id === playerMountId) : record.items.find(({ id }) => id === playerItemId);
}

export const answers = {
  sell_item(world, player, request) {
    const { itemId, isMount, quantity } = request;
    const list = isMount ? player.record.mounts : player.record.items;
    const thing = list.find(({ id }) => id === itemId);
    const price = thing && sellPrice(thing);
    if (!price) return refuseSale(player, request, thing ? 'item_not_sellable' : 'item_not_found');
    if (thing.isEquipped || thing.isMarketListed) return refuseSale(player, request, 'item_in_use');
    const count = isMount ? 1 : Math.min(Math.max(Math.trunc(quantity) || 1, 1), thing.quantity);
    if (isMount) list.splice(list.indexOf(thing), 1);
    else takeFromBag(player, thing, count);
    player.record[price.currency] += price.amount * count;
    world.store.changed();
    player.send('sell_item_result', {
      success: true, itemId, isMount: Boolean(isMount), priceAdded: price.amount * count, currencyType: price.currency,
      newTotal: player.record[price.currency], message: '',
    });
  },

  // One stone leaves its stack for the market.
  market_list(world, player, request) {
    const thing = findThing(player, request);
    const price = Math.trunc(request.price);
    const range = thing && listingRange(thing);
    if (!range || thing.isEquipped || thing.isMarketListed) return refuseListing(player, request, 'item_not_listable');
    if (!(price >= range.min && price <= range.max)) return refuseListing(player, request, 'price_invalid');
    const fee = listingFee(thing, price);
    if (player.record.red_diamond < fee) return refuseListing(player, request, 'not_enough_diamond');
    const listing = { id: crypto.randomUUID(), seller: player.username, type: request.type, price, createdAt: new Date().toISOString() };
    const isStone = thing.itemType === 'stone';
    if (isStone) takeFromBag(player, thing);
    else thing.isMarketListed = true;
    listings(world).push(isStone ? { ...listing, thing: { ...thing, id: crypto.randomUUID(), quantity: 1 } } : { ...listing, thingId: thing.id });
    pay(player, fee);
    world.store.changed();
    const { id, quantity, evolved } = thing;
    player.send('market_list_result', { success: true, message: '', ...(isStone && { stoneStack: { id, quantity, evolved } }) });
  },

  market_delist(world, player, request) {
    const thing = findThing(player, request);
    if (!thing?.isMarketListed) return refuseWithdrawal(player, request, 'item_not_listed');
    thing.isMarketListed = false;
    world.store.shared.listings = listings(world).filter(({ thingId }) => thingId !== thing.id);
    world.store.changed();
    player.send('market_delist_result', { success: true, message: '' });
  },
};

export const refusals = { sell_item: refuseSale, market_list: refuseListing, market_delist: refuseWithdrawal };
