// Invasions. Each lasts twenty minutes; then its bosses go, and fresh ones come with the next. Who falls stays away until then.
import * as data from './data.mjs';

const LASTS_MS = 20 * 60 * 1000;
let firstAt = Date.now();

const endOf = (now) => now - ((now - firstAt) % LASTS_MS) + LASTS_MS;

const isInvader = ({ id }) => data.monsters.get(id).type === 'invasion_boss';
const invadersOn = (map) => [...map.monsters.values()].filter(({ row, home }) => isInvader(row) && !home.isOnce);

export function step(world, map, now) {
  const endAt = endOf(now);
  if (map.invasionEnd === endAt) return;
  if (map.invasionEnd) {
    for (const { id, row, home } of invadersOn(map)) {
      map.monsters.delete(id);
      map.fallen.push({ row, home });
      world.tell(map, 'monster_despawned', { instanceId: id });
    }
    for (const fallen of map.fallen.filter(({ row }) => isInvader(row))) fallen.at = now;
  }
  map.invasionEnd = endAt;
}

export function events(world, map, now) {
  const endAt = endOf(now);
  return map.packs.filter(isInvader).map(({ id, count }) => ({
    kind: 'invasion', key: id, name: data.titleOf(id), mapId: map.id, active: true, startAt: endAt - LASTS_MS, endAt,
    alive: invadersOn(map).filter(({ row }) => row.id === id).length, total: count,
  }));
}

export const controls = {
  // {}: the next invasion, now.
  invade() {
    firstAt = Date.now();
  },
};
