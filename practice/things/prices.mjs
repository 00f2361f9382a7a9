// What the game pays for a thing, and what players may ask for it. The client reads the same table.
import * as data from '../world/data.mjs';
import { tierOf } from './lines.mjs';

const { sell, market } = data.prices;
const TIERS = { gold: sell.goldTier, green_diamond: sell.greenDiamondTier, red_diamond: sell.redDiamondTier };

// Some kinds have their price whatever the table says.
const FIXED_GOLD = { potion: () => 1000, herb: () => 100, seed: () => 100, stone: (tier) => [50, 250, 1250, 6250, 31250][tier] };
const STONE_FROM_TIER = 2;
const STONE_RANGES = { 2: 10, 3: 15, 4: 20 };
const LISTING_FEE = { stone: 1, share: 0.05 };  // red diamonds, or a part of the price

// An item, a mount or an outfit, each with its stat lines.
function look(thing) {
  if (thing.mount) return { kind: 'Mount', type: thing.mount.type, lines: thing.ext_effect };
  if (thing.slots) return { kind: 'Outfit', lines: thing.slots.map(({ bonusStat, bonusValue }) => ({ key: bonusStat, value: bonusValue })) };
  return { kind: 'Item', type: thing.itemType, lines: thing.stats };
}

// The row of its own type, or else the last one for all.
function findEntry({ entries }, thing) {
  const { kind, type } = look(thing);
  const ofKind = entries.filter((entry) => entry.kind === kind);
  return ofKind.find((entry) => entry.type === type) ?? ofKind.findLast((entry) => entry.type === 'all');
}

const priceOfLines = (thing, tier) => look(thing).lines.reduce((sum, line) => sum + tier[tierOf(line)], 0);

// For one of it; null when nobody wants it.
export function sellPrice(thing) {
  if (thing.itemType in FIXED_GOLD) return { currency: 'gold', amount: FIXED_GOLD[thing.itemType](thing.evolved) };
  const entry = findEntry(sell, thing);
  if (!entry) return null;
  return { currency: entry.currency, amount: entry.useSpecialPrice ? priceOfLines(thing, TIERS[entry.currency]) : entry.staticPrice };
}

// In red diamonds. Of the items only better stones can be listed.
export function listingRange(thing) {
  if (thing.itemType === 'stone') return thing.evolved >= STONE_FROM_TIER ? { min: 1, max: STONE_RANGES[thing.evolved] } : null;
  if (look(thing).kind === 'Item') return null;
  const entry = findEntry(market, thing);
  const max = (entry.useSpecialPrice && priceOfLines(thing, market.redDiamondTier)) || entry.staticMaxPrice;
  return { min: Math.ceil(max / 20), max };
}

export const listingFee = (thing, price) => (thing.itemType === 'stone' ? LISTING_FEE.stone : Math.ceil(price * LISTING_FEE.share));
