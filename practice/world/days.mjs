// The day of quests, auto-farm, shop and trades with villagers. It ends at midnight, UTC, or sooner when a test wants to see it end.
const DAY_MS = 24 * 60 * 60 * 1000;

// The day's name, and when it ends.
export function today({ tests }) {
  const aheadMs = tests.aheadMs ?? 0;
  const now = Date.now() + aheadMs;
  return { date: new Date(now).toISOString().slice(0, 10), endsAt: Math.floor(now / DAY_MS + 1) * DAY_MS - aheadMs };
}

export const controls = {
  // {seconds}: the day ends in so many.
  endDay(world, { seconds = 0 }) {
    world.tests.aheadMs = (world.tests.aheadMs ?? 0) + today(world).endsAt - Date.now() - seconds * 1000;
  },
};
