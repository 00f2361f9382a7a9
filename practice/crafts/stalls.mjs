// Others on the market: they offer things of all kinds, buy what players list, and now and then something goes to them
// that a player was just looking at.
import { between, oneOf, wholeBetween } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { newItem, newMount } from '../things/items.mjs';
import { drawLine } from '../things/lines.mjs';
import { allListings, offer, remove, sell } from './market.mjs';
import { listingRange } from '../things/prices.mjs';
import { newOutfit } from '../things/wardrobe.mjs';

const OFFERS = { item: 2, mount: 15, outfit: 15 };
const SELLERS = ['Mira', 'Tomas', 'Linh', 'Oskar', 'Huyen', 'Ren', 'Sana'];
const BUYING_MS = [10_000, 50_000];    // until somebody buys what a player offers
const FRIENDS_FIRST_MS = 180_000;      // later, while others play along: it may be meant for one of them
const SNATCHING_MS = [30_000, 90_000];  // from one thing that goes to somebody else to the next
const WAITING_MS = [180_000, 900_000];  // until a new offer can be bought

const MOUNT_LINES = ['Health', 'Armor', 'Damage', 'Counter'];  // the last few of them, beside its speed

const NEW_THINGS = {
  item: () => newItem('', 'stone', { evolved: oneOf([2, 2, 2, 2, 3]) }),
  mount() {
    const { type, tier } = oneOf([...data.mounts.values()]);
    const mount = newMount('', type, { evolved: tier });
    mount.ext_effect.push(...MOUNT_LINES.slice(wholeBetween(0, MOUNT_LINES.length)).map(drawLine));
    return mount;
  },
  outfit: () => newOutfit(''),
};

const offers = (world) => allListings(world).filter(({ seller }) => !seller);

// With so many of each kind for sale again.
function restock(world, wanted, waitMs) {
  for (const [type, count] of Object.entries(wanted)) {
    for (let missing = count - offers(world).filter((listing) => listing.type === type).length; missing > 0; missing--) {
      const thing = NEW_THINGS[type]();
      const { min, max } = listingRange(thing);
      const price = type === 'item' ? max : wholeBetween(min, max);  // the game pays more gold for a stone than a bargain costs
      offer(world, { seller: '', sellerName: oneOf(SELLERS), type, price, thing, opensAt: Date.now() + waitMs() });
    }
  }
}

export const populate = (world) => restock(world, OFFERS, () => 0);

const hasCompany = (world) => [...world.players.values()].filter(({ client }) => client).length > 1;

export function step(world, map, now) {
  if (world.tests.quietMarket) return;
  for (const listing of allListings(world).filter(({ seller }) => seller)) {
    listing.soldAt ??= now + between(...BUYING_MS) + (hasCompany(world) ? FRIENDS_FIRST_MS : 0);
    if (now >= listing.soldAt) sell(world, listing);
  }
  restock(world, OFFERS, () => between(...WAITING_MS));
  world.nextSnatchAt ??= now + between(...SNATCHING_MS);
  if (now < world.nextSnatchAt) return;
  world.nextSnatchAt = now + between(...SNATCHING_MS);
  remove(world, oneOf(offers(world)));
}

export const controls = {
  // {item?, mount?, outfit?}: the others offer so many of each kind, and do nothing more by themselves.
  market(world, { item = 0, mount = 0, outfit = 0 }) {
    world.tests.quietMarket = true;
    for (const listing of offers(world)) remove(world, listing);
    restock(world, { item, mount, outfit }, () => 0);
  },
  // They buy all that players offer.
  buyAll(world) {
    for (const listing of allListings(world).filter(({ seller }) => seller)) sell(world, listing);
  },
};
