// How two mounts fight in a pit of the arena. All of it is known before it begins: the ways on which they meet, every
// blow, and who wins.
import { strike, swingSeconds } from './combat.mjs';
import { walkingSpeed } from '../world/movement.mjs';

// What every fighter has before its own lines.
export const BASE_STATS = { Health: 3000, Damage: 60, Armor: 30, Critical: 20, AttackSpeed: 4, LifeSteal: 20, Counter: 40, Accuracy: 10, Speed: 3 };

const SHORTEST_MS = 20_000;
export const LONGEST_MS = 45_000;  // then the one in better health has won
const HIT_MOMENT = 0.85;           // of a swing

const round = (value) => Math.round(value * 10) / 10;

// What a mount's lines add to, and what its evolution adds to the sum, in percent.
function statsOf({ ext_effect, evo_effect }) {
  const stats = { ...BASE_STATS };
  for (const { key, value } of ext_effect) stats[key] = (stats[key] ?? 0) + value;
  for (const { key, value } of evo_effect) stats[key] = (stats[key] ?? 0) * (1 + value / 100);
  return stats;
}

// A fighter as clients know it.
function describeFighter({ id, tenant, server, owner, mount }) {
  const stats = statsOf(mount);
  const [evolution] = mount.evo_effect;
  return {
    entryId: id, tenant, server, owner, type: mount.mount.type, tier: mount.evolved, wins: mount.arenaWins, losses: mount.arenaLosses,
    maxHp: round(stats.Health), speed: round(walkingSpeed(stats.Speed)), cycleMs: Math.round(swingSeconds(stats.AttackSpeed) * 1000),
    lines: mount.ext_effect.map(({ key, value }) => ({ k: key, v: value })),
    ...(evolution && { evo: { k: evolution.key, v: evolution.value, r: mount.evo_rarity } }),
  };
}

const combatStats = (mount) => {
  const { Damage: atk, Armor: armor, Accuracy: accuracy, Critical: critical, LifeSteal: lifeSteal, Counter: counter } = statsOf(mount);
  return { atk, armor, accuracy, critical, lifeSteal, counter };
};

// Blow for blow; `force` is how much of its damage a blow does. One event is eight numbers: when, by whom, damage, critical,
// reflected, stolen, and the health of both after it.
function exchangeBlows(fighters, stats, contactMs, force, random) {
  const health = fighters.map(({ maxHp }) => maxHp);
  const nextAt = fighters.map(({ cycleMs }) => contactMs + cycleMs * (HIT_MOMENT + random() / 2));
  const ev = [];
  while (Math.min(...nextAt) <= LONGEST_MS) {
    const side = nextAt[0] <= nextAt[1] ? 0 : 1;
    const foe = 1 - side;
    const { damage, isCrit, reflectDamage, lifestealHeal } = strike(stats[side], stats[foe], random);
    const [dealt, reflected, stolen] = [damage, reflectDamage, lifestealHeal].map((amount) => round(amount * force));
    health[foe] = round(Math.max(health[foe] - dealt, 0));
    health[side] = round(Math.max(Math.min(health[side] + stolen, fighters[side].maxHp) - reflected, 0));
    ev.push(Math.round(nextAt[side]), side, dealt, Number(isCrit), reflected, stolen, ...health);
    if (health[foe] === 0) return { ev, endMs: ev.at(-8), winner: side, ko: true };
    if (health[side] === 0) return { ev, endMs: ev.at(-8), winner: foe, ko: true };
    nextAt[side] += fighters[side].cycleMs;
  }
  const [a, b] = health.map((left, side) => left / fighters[side].maxHp);
  return { ev, endMs: LONGEST_MS, winner: a >= b ? 0 : 1, ko: false };
}

// They come out of their cages and meet side by side in the middle of the pit: the first on the left, as the banner names
// them.
function waysToMeet({ startA, startB, viewCenter: [x, y], engageDist }, pit) {
  const side = pit === 'west' ? 1 : -1;
  const way = ([fromX, fromY], aside) => [side * fromX, fromY, side * x + aside, y];
  return [way(startA, -engageDist / 2), way(startB, engageDist / 2)];
}

// Two entries in a pit. Where one of them is so strong that all would be over at once, blows do less.
export function fight(entries, pit, layout, random = Math.random) {
  const fighters = entries.map(describeFighter);
  const stats = entries.map(({ mount }) => combatStats(mount));
  const [pathA, pathB] = waysToMeet(layout, pit);
  const seconds = ([fromX, fromY, toX, toY], { speed }) => Math.hypot(toX - fromX, toY - fromY) / speed;
  const contactMs = Math.ceil(Math.max(seconds(pathA, fighters[0]), seconds(pathB, fighters[1])) * 1000);
  let course;
  for (let force = 1; !course || course.endMs < SHORTEST_MS; force *= 0.8) course = exchangeBlows(fighters, stats, contactMs, force, random);
  return { a: fighters[0], b: fighters[1], pathA, pathB, contactMs, ...course };
}
