// Stat lines, and how rare their values are: common, rare, epic, legendary or mystic, from 0 to 4.
import { weighted, wholeBetween } from '../world/chance.mjs';

// Up to which value a stat line counts as common, rare, epic or legendary.
export const STAT_CONFIGS = Object.fromEntries(Object.entries({
  Health: 20, Damage: 4, Speed: 4, AttackSpeed: 4, Armor: 4, Accuracy: 4, LifeSteal: 2, Counter: 2, Critical: 2, IronUp: 5, MatUp: 5, WoodUp: 5,
}).map(([key, step]) => [key, { common_max: step, rare_max: step * 2, epic_max: step * 4, legendary_max: step * 7 }]));

export const RARITIES = ['common', 'rare', 'epic', 'legendary', 'mystic'];
export const MYSTIC = 4;

const BEYOND = 1.4;  // how far a mystic value goes beyond all legendary ones

const limits = ({ common_max, rare_max, epic_max, legendary_max }) => [common_max, rare_max, epic_max, legendary_max];

export const tierOf = ({ key, value }) => limits(STAT_CONFIGS[key] ?? {}).filter((max) => value > max).length;

export function valueOfTier(key, tier) {
  const [low, high] = [0, ...limits(STAT_CONFIGS[key]), STAT_CONFIGS[key].legendary_max * BEYOND].slice(tier);
  return wholeBetween(low + 1, Math.floor(high));
}

// As luck will have it.
export const drawTier = () => Number(weighted({ 0: 50, 1: 28, 2: 14, 3: 6, 4: 2 }));
export const drawLine = (key) => ({ key, value: valueOfTier(key, drawTier()) });
