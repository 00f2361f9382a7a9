// The smith: a rune gives its lines to a blank, and gets more of them for green diamonds.
import { EVOLVE_RATES, addMade, findSpare, isEquipment, newItem, takeFromBag } from '../things/items.mjs';
import { drawLine } from '../things/lines.mjs';
import { log, named } from '../world/logs.mjs';
import { roll } from '../things/luck.mjs';
import { refuse, workshop } from './workshop.mjs';

const CRAFTING_PRICE = 3000;
const FIRST_REFINING_PRICE = 2;  // and one more for each that was before
const REFININGS = 5;  // that a rune can take
const REFINE_COUNT = 'Count_Refine';
const FAILED = 1, SUCCESS = 2;

export const isVisible = ({ key }) => key !== REFINE_COUNT;

// Under an outfit a piece may come out as that outfit has it.
function evolvedFields({ id, slots }, itemType) {
  const { evolved, bonusStat, bonusValue, activeSet, bonusRarity } = slots.find(({ slotType }) => slotType === itemType);
  return { evolved, evoStats: [{ key: bonusStat, value: bonusValue }], activeSet, evoRarity: bonusRarity, outfitId: id };
}

// A rune's line stands for as many lines of the piece as its value says.
function craft(player, { playerItemId, itemType, outfitId, baseEquipmentId }) {
  const [rune, blank] = [findSpare(player, 'rune', playerItemId), findSpare(player, itemType, baseEquipmentId)];
  const outfit = player.record.outfits.find(({ id, isActive }) => id === outfitId && isActive);
  if (!rune || !blank?.canCraftEquipment || !isEquipment(itemType) || (outfitId && !outfit)) return refuse('item_not_found');
  return {
    price: CRAFTING_PRICE,
    carryOut() {
      const lines = rune.stats.filter(isVisible).flatMap(({ key, value }) => Array.from({ length: value }, () => drawLine(key)));
      const fields = outfit && roll(player, EVOLVE_RATES.craft) ? evolvedFields(outfit, itemType) : {};
      takeFromBag(player, rune);
      takeFromBag(player, blank);
      const { stats } = newItem(player.username, itemType, fields);
      const item = addMade(player, itemType, { ...fields, stats: [...stats, ...lines], canCraftEquipment: false });
      log(player.world, player.record, 'craft', { items: [named(item)] });
      return { item };
    },
  };
}

const tellCrafted = (player, { refusal, item }) => player.send('crafting_result', {
  resultMessage: { Type: refusal ? FAILED : SUCCESS, Content: refusal ?? '' }, item: item ?? null, newGold: player.record.gold,
});

function refine(player, { itemId, statKey }) {
  const rune = findSpare(player, 'rune', itemId);
  const line = rune?.stats.filter(isVisible).find(({ key }) => key === statKey);
  if (!line) return refuse('item_not_found');
  const count = rune.stats.find((other) => !isVisible(other)) ?? { key: REFINE_COUNT, value: 0 };
  if (count.value >= REFININGS) return refuse('rune_full');
  return {
    price: FIRST_REFINING_PRICE + count.value,
    carryOut() {
      line.value += 1;
      count.value += 1;
      rune.stats = [...rune.stats.filter(isVisible), count];
      return { rune: { ...rune, ext_effect: rune.stats } };
    },
  };
}

const tellRefined = (player, { refusal, ...outcome }) => player.send('refine_result', {
  success: !refusal, message: refusal ?? '', newGreenDiamond: player.record.green_diamond, ...outcome,
});

export const { answers, refusals } = workshop({
  craftingItem: { order: craft, tell: tellCrafted, fillsBag: false },
  refine_rune: { order: refine, tell: tellRefined, currency: 'green_diamond', fillsBag: false },
});
