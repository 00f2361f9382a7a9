// The cook: three foods make a soup, and herbs a potion.
import { addMade, countSpare, findSpare, takeFromBag, takeSpare } from '../things/items.mjs';
import { drawLine } from '../things/lines.mjs';
import { log, named } from '../world/logs.mjs';
import { refuse, workshop } from './workshop.mjs';

const COOKING_PRICE = 1000;
const BREWING_PRICE = 3000;
const HERBS_AT_MOST = 100;
const HEALTH_OF_HERB = [10, 20, 30, 40, 50];  // by tier

// What a food brings into a soup, by its tier.
const FOOD_STATS = [
  'Health', 'Damage', 'Speed', 'AttackSpeed', 'Armor', 'Accuracy', 'LifeSteal', 'Counter', 'Critical', 'IronUp', 'MatUp', 'WoodUp',
];
const TIERS_PER_SOUP = 8;  // the foods' tiers together, for each tier of the soup

// Equal foods bring one line, and one row can give all three.
function cook(player, request) {
  const foods = [1, 2, 3].map((place) => findSpare(player, 'food', request[`food${place}Id`]));
  if (foods.some((food) => !food || foods.filter((other) => other === food).length > food.quantity)) return refuse('item_not_found');
  return {
    price: COOKING_PRICE,
    carryOut() {
      for (const food of foods) takeFromBag(player, food);
      const tiers = foods.map(({ evolved }) => evolved);
      const lines = [...new Set(tiers)].map((tier) => drawLine(FOOD_STATS[tier]));
      const evolved = Math.floor(tiers.reduce((sum, tier) => sum + tier) / TIERS_PER_SOUP);
      const resultFood = addMade(player, 'soup', { evolved, stats: lines, extEffects: lines });
      log(player.world, player.record, 'cook', { items: [named(resultFood)] });
      return { consumedItemIds: foods.map(({ id }) => id), resultFood };
    },
  };
}

function brew(player, { tier, count }) {
  if (!(tier in HEALTH_OF_HERB) || !Number.isInteger(count) || count < 1 || count > HERBS_AT_MOST || countSpare(player, 'herb', tier) < count) {
    return refuse('item_not_found');
  }
  return {
    price: BREWING_PRICE,
    carryOut() {
      const amount = count * HEALTH_OF_HERB[tier];
      const stacks = takeSpare(player, 'herb', count, tier);
      log(player.world, player.record, 'potion_extract', { used: [{ t: 'herb', e: tier, q: count }], hp: amount, gold: BREWING_PRICE });
      return { tier, count, amount, stacks, potion: { ...addMade(player, 'potion', { stats: [{ key: 'HealHp', value: amount }] }), amount } };
    },
  };
}

export const { answers, refusals } = workshop({ cooking: { order: cook }, potion_extract: { order: brew } });
