// Golden hours: two of every ten minutes, in which gold counts double.
const CYCLE_MS = 10 * 60 * 1000;
const GOLDEN_MS = 2 * 60 * 1000;
const MULTIPLIER = 2;

// Tests may begin one at once.
const isGolden = ({ tests }, now = Date.now()) => (tests.goldenUntil ?? 0) > now || now % CYCLE_MS < GOLDEN_MS;

function describe(world, now = Date.now()) {
  const active = isGolden(world, now);
  const endAt = Math.max(now - (now % CYCLE_MS) + GOLDEN_MS, world.tests.goldenUntil ?? 0);
  return { active, multiplier: active ? MULTIPLIER : 1, resource: false, gold: active, greenDiamond: false, endAt: active ? endAt : 0 };
}

export const goldFactor = (world) => (isGolden(world) ? MULTIPLIER : 1);
export const replay = [{ progress: 0.9, tell: (player) => player.send('golden_hour_state', describe(player.world)) }];

export function step(world, map, now) {
  const active = isGolden(world, now);
  if (map.isGolden === active) return;
  map.isGolden = active;
  world.tell(map, 'golden_hour_state', describe(world, now));
}

export function events(world, map, now) {
  const { active, endAt } = describe(world, now);
  const next = now - (now % CYCLE_MS) + CYCLE_MS;
  const times = active ? { endAt } : { startAt: next, endAt: next + GOLDEN_MS };
  return [{ kind: 'golden_hour', key: 'gold', active, multiplier: MULTIPLIER, ...times }];
}

export const controls = {
  // {seconds}: a golden hour, now.
  golden(world, { seconds = 60 }) {
    world.tests.goldenUntil = Date.now() + seconds * 1000;
    for (const map of world.maps.values()) delete map.isGolden; // told again, also while one is on by the clock
  },
};
