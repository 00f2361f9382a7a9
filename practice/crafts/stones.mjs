// The jeweller: stones are merged, sliced, won from mounts and outfits that nobody needs, and spent on better equipment
// and more seeds.
import { oneOf } from '../world/chance.mjs';
import { wardrobeChanged } from '../things/equipment.mjs';
import { addToBag, countSpare, isEquipment, isSpare, takeSpare } from '../things/items.mjs';
import { MYSTIC, RARITIES, tierOf, valueOfTier } from '../things/lines.mjs';
import { log, named } from '../world/logs.mjs';
import { roll } from '../things/luck.mjs';
import { isRecyclable } from '../things/wardrobe.mjs';
import { refuse, workshop } from './workshop.mjs';

const PRICE = 3000;
const MERGED = 5;
const MERGES = [{ price: 100, percent: 80 }, { price: 300, percent: 75 }, { price: 1000, percent: 65 }, { price: 3000, percent: 60 }];  // by tier
const SLICES = 3;
const CLONE_PERCENT = [60, 70, 80, 90, 100];  // by the stone's tier

// Of a mount or an outfit so many lines count, each for its part of the chance of a stone as good as the line.
const LINES_AT_MOST = 5;
const PERCENT_PER_LINE = 20;

const stone = (tier, count = 1) => ({ t: 'stone', e: tier, q: count });  // as a line of the log names it

// Whether or not a stone comes of it, the thing is gone.
function recycle(player, list, thing, tiers, removed) {
  const best = tiers.sort((one, other) => other - one).slice(0, LINES_AT_MOST);
  return {
    price: PRICE,
    carryOut() {
      list.splice(list.indexOf(thing), 1);
      const rollSuccess = roll(player, best.length * PERCENT_PER_LINE);
      const tier = rollSuccess && oneOf(best);
      log(player.world, player.record, thing.mount ? 'stone_decompose_mount' : 'stone_decompose_outfit', {
        success: rollSuccess, used: [named(thing)], items: rollSuccess ? [stone(tier)] : [], gold: PRICE,
      });
      return {
        ...removed, rollSuccess, stacks: rollSuccess ? addToBag(player, 'stone', 1, tier) : [], gained: rollSuccess ? [{ tier, count: 1 }] : [],
      };
    },
  };
}

function merge(player, { tier }) {
  const { price, percent } = MERGES[tier] ?? {};
  if (!price) return refuse('refused');
  if (countSpare(player, 'stone', tier) < MERGED) return refuse('stone_missing');
  return {
    price,
    carryOut() {
      const spent = takeSpare(player, 'stone', MERGED, tier);
      const rollSuccess = roll(player, percent);
      const won = rollSuccess ? addToBag(player, 'stone', 1, tier + 1) : [];
      log(player.world, player.record, 'stone_combine', { success: rollSuccess, used: [stone(tier, MERGED)], items: [stone(tier + 1)], gold: price });
      return { tier, rollSuccess, lostCount: rollSuccess ? 0 : MERGED, stacks: [...spent, ...won], gained: won.map(() => ({ tier: tier + 1, count: 1 })) };
    },
  };
}

function slice(player, { tier }) {
  if (!(tier > 0)) return refuse('refused');
  if (countSpare(player, 'stone', tier) < 1) return refuse('stone_missing');
  return {
    price: PRICE,
    carryOut() {
      const spent = takeSpare(player, 'stone', 1, tier);
      log(player.world, player.record, 'stone_split', { used: [stone(tier)], items: [stone(tier - 1, SLICES)], gold: PRICE });
      return { tier, rollSuccess: true, stacks: [...spent, ...addToBag(player, 'stone', SLICES, tier - 1)], gained: [{ tier: tier - 1, count: SLICES }] };
    },
  };
}

function recycleMount(player, { mountId }) {
  const { mounts } = player.record;
  const mount = mounts.find(({ id }) => id === mountId);
  if (!mount || !isSpare(mount) || mount.is_baby || mount.isPet || mount.ext_effect.length === 0) return refuse('item_in_use');
  return recycle(player, mounts, mount, mount.ext_effect.map(tierOf), { removedMountId: mountId });
}

function recycleOutfit(player, { outfitId }) {
  const { outfits } = player.record;
  const outfit = outfits.find(({ id }) => id === outfitId);
  if (!outfit || !isRecyclable(outfit)) return refuse('item_in_use');
  return recycle(player, outfits, outfit, outfit.slots.map(({ bonusRarity }) => RARITIES.indexOf(bonusRarity)), { removedOutfitId: outfitId });
}

// A line becomes as good as the stone, also while the piece is worn. `index` counts the lines of the same key.
function enhance(player, { itemId, statKey, index, tier }) {
  const item = player.record.items.find(({ id }) => id === itemId);
  const line = Number.isInteger(index) && item?.stats.filter(({ key }) => key === statKey)[index];
  if (!line || !isEquipment(item.itemType) || item.isMarketListed) return refuse('item_in_use');
  const lineTier = tierOf(line);
  if (lineTier !== tier) return { refusal: 'stone_line_changed', statKey, statIndex: index, lineTier };
  if (lineTier === MYSTIC) return refuse('refused');
  if (countSpare(player, 'stone', lineTier + 1) < 1) return refuse('stone_missing');
  return {
    price: PRICE,
    carryOut() {
      const from = line.value;
      line.value = valueOfTier(statKey, lineTier + 1);
      if (item.isEquipped) wardrobeChanged(player);
      log(player.world, player.record, 'stone_enhance', { items: [named(item)], stat: statKey, from, to: line.value, used: [stone(lineTier + 1)], gold: PRICE });
      return {
        rollSuccess: true, stacks: takeSpare(player, 'stone', 1, lineTier + 1), enhancedItemId: itemId, statKey, statIndex: index, newValue: line.value,
        lineTier: lineTier + 1,
      };
    },
  };
}

function cloneSeed(player, { seed, stoneTier }) {
  if (!Number.isInteger(seed) || countSpare(player, 'seed', seed) < 1) return refuse('seed_missing');
  if (!(stoneTier in CLONE_PERCENT) || countSpare(player, 'stone', stoneTier) < 1) return refuse('stone_missing');
  return {
    price: PRICE,
    carryOut() {
      const spent = takeSpare(player, 'stone', 1, stoneTier);
      const rollSuccess = roll(player, CLONE_PERCENT[stoneTier]);
      const won = rollSuccess ? addToBag(player, 'seed', 1, seed) : [];
      log(player.world, player.record, 'seed_clone', { success: rollSuccess, items: [{ t: 'seed', e: seed }], used: [stone(stoneTier)], gold: PRICE });
      return { rollSuccess, stacks: [...spent, ...won], gained: won.map(() => ({ tier: seed, count: 1 })) };
    },
  };
}

export const { answers, refusals } = workshop({
  stone_combine: { order: merge }, stone_split: { order: slice }, stone_decompose_mount: { order: recycleMount },
  stone_decompose_outfit: { order: recycleOutfit }, stone_enhance: { order: enhance, fillsBag: false }, stone_seed_clone: { order: cloneSeed },
});
