// Selling things to the game.
import { takeFromBag } from './items.mjs';
import { log, named } from '../world/logs.mjs';
import { sellPrice } from './prices.mjs';

const refuseSale = (player, { itemId, isMount }, message = 'refused') => player.send('sell_item_result', {
  success: false, itemId, isMount: Boolean(isMount), priceAdded: 0, currencyType: 'gold', newTotal: player.record.gold, message,
});

export const answers = {
  sell_item(world, player, request) {
    const { itemId, isMount, quantity } = request;
    const list = isMount ? player.record.mounts : player.record.items;
    const thing = list.find(({ id }) => id === itemId);
    const price = thing && sellPrice(thing);
    if (!price) return refuseSale(player, request, thing ? 'item_not_sellable' : 'item_not_found');
    if (thing.isEquipped || thing.isMarketListed || thing.arenaEntryId) return refuseSale(player, request, 'item_in_use');
    const count = isMount ? 1 : Math.min(Math.max(Math.trunc(quantity) || 1, 1), thing.quantity);
    if (isMount) list.splice(list.indexOf(thing), 1);
    else takeFromBag(player, thing, count);
    player.record[price.currency] += price.amount * count;
    log(world, player.record, 'sell', { items: [named(thing, count)], received: [{ k: 'currency', t: price.currency, q: price.amount * count }] });
    player.send('sell_item_result', {
      success: true, itemId, isMount: Boolean(isMount), priceAdded: price.amount * count, currencyType: price.currency,
      newTotal: player.record[price.currency], message: '',
    });
  },
};

export const refusals = { sell_item: refuseSale };
