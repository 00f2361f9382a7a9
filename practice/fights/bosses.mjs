// When bosses are about. Of every fifteen minutes the first five are quiet; then each map's own bosses rise, then those of
// an invasion. Who falls stays away until the next turn. Nobody vanishes before a player's eyes, nor until the fallen
// had time to come back; then all who struck him hear that he got away.
import { distance } from './combat.mjs';
import * as data from '../world/data.mjs';

const TURN_MS = 5 * 60 * 1000;
const TURNS = ['', 'boss', 'invasion_boss'];
const SIGHT = 22;
const WAITS_MS = 2 * 60 * 1000;  // after the last blow
let firstAt = Date.now();

function turnAt(now) {
  const number = Math.floor((now - firstAt) / TURN_MS);
  return { type: TURNS[number % TURNS.length], endAt: firstAt + (number + 1) * TURN_MS };
}

function tellEscape(world, monster) {
  const ranking = monster.ranking();
  for (const { username } of ranking) world.players.get(username)?.notify(`msg.boss_escaped.${monster.row.id}`, ranking[0].displayName);
}

export function step(world, map, now) {
  const { type, endAt } = turnAt(now);
  const isSeen = (monster) => world.on(map).some((player) => distance(player, monster) < SIGHT);
  for (const monster of map.monsters.values()) {
    const { id, row, home, isBoss, struckAt } = monster;
    if (!isBoss || home.isOnce || row.type === type || now - struckAt < WAITS_MS || isSeen(monster)) continue;
    tellEscape(world, monster);
    map.monsters.delete(id);
    map.fallen.push({ row, home, at: Infinity });
    world.tell(map, 'monster_despawned', { instanceId: id });
  }
  if (map.bossesUntil === endAt) return;
  map.bossesUntil = endAt;
  for (const fallen of map.fallen.filter(({ row }) => row.type === type)) fallen.at = now;
}

export function events(world, map, now) {
  const { type, endAt } = turnAt(now);
  if (type !== 'invasion_boss') return [];
  return map.packs.filter(({ id }) => data.monsters.get(id).type === type).map(({ id, count }) => ({
    kind: 'invasion', key: id, name: data.titleOf(id), mapId: map.id, active: true, startAt: endAt - TURN_MS, endAt,
    alive: [...map.monsters.values()].filter(({ row, home }) => row.id === id && !home.isOnce).length, total: count,
  }));
}

export const controls = {
  // {type?}: a new turn begins, of "boss", "invasion_boss" or nobody.
  bosses(world, { type = '' }) {
    if (!TURNS.includes(type)) throw new Error(`there are no bosses of the type "${type}"`);
    firstAt = Date.now() - TURNS.indexOf(type) * TURN_MS;
  },
};
