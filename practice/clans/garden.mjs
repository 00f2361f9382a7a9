// The clan's herb garden: its members sow, water and harvest, and plots beside each other bring better seeds.
//
// Two plots in one line with a third between them give it a cross when they ripen together and it does so a little later.
import { clansOn, findBuilding, sleptFor } from './clanLand.mjs';
import { clanOf, logAsMember } from './clans.mjs';
import { addToBag, countSpare, hasRoomFor, takeSpare } from '../things/items.mjs';
import { log, named } from '../world/logs.mjs';
import { giveLoot } from '../things/loot.mjs';
import { roll } from '../things/luck.mjs';

const [PLOTS, COLUMNS] = [18, 6];
const GROW_MS = 120_000;            // half of it until a plant is thirsty, half of it after it was watered
const GROWTHS_UNTIL_WITHERED = 10;  // from when it could have been watered or harvested
const crossing = { syncMs: 1000, crossFromMs: 5000, crossToMs: 10_000 };
const [BEST_TIER, BEST_YIELD] = [4, 5];
const SEED_COMES_BACK = 85;  // in percent; a cross always brings one
const FIRST_SEEDS = [{ kind: 'item_drop', type: 'seed', amount: 8, evolved: 0 }, { kind: 'item_drop', type: 'seed', amount: 4, evolved: 1 }];

const EMPTY = {
  seed: -1, yield: 0, plantedAt: 0, thirstAt: 0, wateredAt: 0, readyAt: 0, witherAt: 0, growMs: 0, owner: '', ownerName: '',
  bonus: -1, bonusYield: -1, hasRipened: false,
};

const seedKind = (tier, yld) => tier + (yld - 1) * 5;  // as bags count them
const seedOf = ({ seed, yield: yld }) => ({ itemType: 'seed', evolved: seedKind(seed, yld) });
const tierOf = (kind) => kind % 5;
const yieldOf = (kind) => Math.floor(kind / 5) + 1;

export const newClan = () => ({ hasFirstSeeds: false });
export const newRecord = () => ({ knowsGardener: false });

const newGarden = () => ({ growMs: GROW_MS, plots: Array.from({ length: PLOTS }, () => ({ ...EMPTY })) });

// ---- what grows

function stageOf({ seed, readyAt, witherAt }, now) {
  if (seed < 0) return 'empty';
  if (now >= witherAt) return 'withered';
  return readyAt > 0 && now >= readyAt ? 'ready' : 'growing';
}

const isThirsty = (plot, now) => stageOf(plot, now) === 'growing' && plot.wateredAt === 0 && now >= plot.thirstAt;

// The pairs that have a plot between them, so many rows and columns away on either side.
function pairsAround({ plots }, place, ways) {
  const at = (row, column) => (column >= 0 && column < COLUMNS ? plots[row * COLUMNS + column] : undefined);
  const [row, column] = [Math.floor(place / COLUMNS), place % COLUMNS];
  return ways.map(([down, right]) => [at(row - down, column - right), at(row + down, column + right)]).filter(([one, other]) => one && other);
}

function crossOf(garden, place) {
  const plot = garden.plots[place];
  const best = (key, ways, most) => {
    const won = pairsAround(garden, place, ways).filter((pair) => {
      const [first, last] = pair.map(({ readyAt }) => readyAt).sort((one, other) => one - other);
      const waited = plot.readyAt - last;
      return pair.every((one) => stageOf(one, plot.readyAt) === 'ready') && last - first < crossing.syncMs
        && waited >= crossing.crossFromMs && waited <= crossing.crossToMs;
    }).map((pair) => Math.min(Math.max(...pair.map((one) => one[key])) + 1, most));
    const value = Math.max(-1, ...won);
    return value > plot[key] ? value : -1;
  };
  return { bonus: best('seed', [[0, 1], [1, 0]], BEST_TIER), bonusYield: best('yield', [[1, 1], [1, -1]], BEST_YIELD) };
}

// One after the other, for what stands beside a plot when it ripens decides. Call before anything is read or changed.
function ripen(garden, now) {
  const ripe = garden.plots.filter((plot) => plot.readyAt > 0 && plot.readyAt <= now && !plot.hasRipened);
  for (const plot of ripe.sort((one, other) => one.readyAt - other.readyAt)) {
    Object.assign(plot, crossOf(garden, garden.plots.indexOf(plot)), { hasRipened: true });
  }
}

function sow(garden, plot, { username, displayName }, kind, now) {
  const { growMs } = garden;
  const thirstAt = now + growMs / 2;
  Object.assign(plot, EMPTY, {
    seed: tierOf(kind), yield: yieldOf(kind), owner: username, ownerName: displayName, growMs, plantedAt: now, thirstAt,
    witherAt: thirstAt + growMs * GROWTHS_UNTIL_WITHERED,
  });
}

function water(plot, now) {
  const readyAt = now + plot.growMs / 2;
  Object.assign(plot, { wateredAt: now, readyAt, witherAt: readyAt + plot.growMs * GROWTHS_UNTIL_WITHERED });
}

// ---- what players hear

// Only while its building stands, which keeps it in its own record, and only for its own clan.
function gardenOf(player, objectId) {
  const clan = clanOf(player);
  const building = findBuilding(clan, objectId);
  if (building?.type !== 'garden' || building.state !== 'alive') return null;
  return (building.garden ??= clan.gardens?.[objectId] ?? newGarden());  // older saves keep them with the clan
}

function sendState(player, objectId) {
  const garden = gardenOf(player, objectId);
  const now = Date.now();
  ripen(garden, now);
  player.send('garden_state', {
    objectId, plotCount: garden.plots.length, cols: COLUMNS, now, ...crossing,
    maxYield: BEST_YIELD, growMs: garden.growMs,
    plots: garden.plots.map(({ owner, ownerName, hasRipened, ...plot }, i) => (
      { i, ...plot, stage: stageOf(plot, now), needsCare: isThirsty(plot, now), owner: ownerName, mine: owner === player.username })),
  });
}

function changed(world, objectId) {
  world.store.changed();
  for (const player of world.players.values()) {
    if (player.watchedGarden === objectId && gardenOf(player, objectId)) sendState(player, objectId);
  }
}

// A connection that broke watches nothing: who comes back says so again.
export const replay = [{ progress: 0.6, tell: (player) => { if (player.watchesBy !== player.client) player.watchedGarden = null; } }];

// ---- what players do. Each says why not, or what it changed in the bag and what it brought.

const deeds = {
  sow(player, garden, plot, now, seed) {
    if (plot.seed >= 0) return { refusal: 'msg.garden.taken' };
    if (!Number.isInteger(seed) || countSpare(player, 'seed', seed) < 1) return { refusal: 'msg.seed_missing' };
    const stacks = takeSpare(player, 'seed', 1, seed);
    sow(garden, plot, player.record, seed, now);
    log(player.world, player.record, 'garden_sow', { items: [named(seedOf(plot))] });
    return { stacks };
  },

  care(player, garden, plot, now) {
    if (!isThirsty(plot, now)) return { refusal: 'msg.garden.not_thirsty' };
    water(plot, now);
    return {};
  },

  harvest(player, garden, plot, now) {
    if (stageOf(plot, now) !== 'ready') return { refusal: 'msg.garden.not_ripe' };
    if (plot.owner !== player.username) return { refusal: 'msg.garden.not_yours' };
    const { seed, bonus, bonusYield } = plot;
    const isCross = bonus >= 0 || bonusYield >= 0;
    const gains = [
      { itemType: 'herb', evolved: seed, quantity: plot.yield },
      { itemType: 'seed', evolved: seedKind(Math.max(seed, bonus), Math.max(plot.yield, bonusYield)), quantity: 1 },
    ];
    if (!hasRoomFor(player, gains)) return { refusal: 'msg.bag_full' };
    const hasSeed = isCross || roll(player, SEED_COMES_BACK);
    if (!hasSeed) gains.pop();
    const stacks = gains.flatMap(({ itemType, evolved, quantity }) => addToBag(player, itemType, quantity, evolved));
    Object.assign(plot, EMPTY);
    const items = gains.map((gain) => named(gain, gain.quantity));
    log(player.world, player.record, 'garden_harvest', { items, ...(isCross && { cross: true }), ...(!hasSeed && { noSeed: true }) });
    if (isCross) logAsMember(player, 'garden_cross', { seed: gains[1].evolved });
    return { stacks, gains, message: isCross ? 'msg.garden.harvest_cross' : hasSeed ? '' : 'msg.garden.harvested_no_seed' };
  },

  remove(player, garden, plot, now) {
    if (plot.seed < 0) return { refusal: 'msg.garden.nothing_there' };
    if (stageOf(plot, now) !== 'withered' && plot.owner !== player.username) return { refusal: 'msg.garden.not_yours' };
    log(player.world, player.record, 'garden_remove', { items: [named(seedOf(plot))] });
    Object.assign(plot, EMPTY);
    return {};
  },
};

function answer(player, action, plot, { refusal, message = '', stacks = [], gains = [] }) {
  player.send('garden_result', { action, ok: !refusal, code: refusal ? 'refused' : 'ok', message: refusal ?? message, plot, stacks, gains });
}

export const answers = {
  // Whoever comes first into a clan's first garden finds seeds there. The neighbour greets everybody once.
  gardenOpenRequest(world, player, { objectId }) {
    if (!gardenOf(player, objectId)) return answer(player, 'open', -1, { refusal: 'msg.garden.gone' });
    const clan = clanOf(player);
    if (!clan.hasFirstSeeds) giveLoot(player, FIRST_SEEDS);
    clan.hasFirstSeeds = true;
    if (!player.record.knowsGardener) player.notify('msg.garden.neighbour', GARDENER.displayName);
    player.record.knowsGardener = true;
    world.store.changed();
    Object.assign(player, { watchedGarden: objectId, watchesBy: player.client });
    sendState(player, objectId);
  },

  gardenCloseRequest(world, player) {
    player.watchedGarden = null;
  },

  gardenActionRequest(world, player, { objectId, plot: place, action, seed }) {
    const garden = gardenOf(player, objectId);
    const plot = Number.isInteger(place) && garden?.plots[place];
    if (!plot || !Object.hasOwn(deeds, action)) return answer(player, action, place, { refusal: 'msg.garden.gone' });
    const now = Date.now();
    ripen(garden, now);
    const outcome = deeds[action](player, garden, plot, now, seed);
    answer(player, action, place, outcome);
    if (!outcome.refusal) changed(world, objectId);
  },
};

export const refusals = {
  gardenOpenRequest: (player) => answer(player, 'open', -1, { refusal: 'msg.refused' }),
  gardenActionRequest: (player, { action, plot }) => answer(player, action, plot, { refusal: 'msg.refused' }),
};

// ---- a neighbour, from whom the knack can be learned: he waters the middle one a little later

const GARDENER = { username: 'bot.gardener', displayName: 'Tam' };
const HIS_PLOTS = [15, 16, 17];
const [DRINKS_AFTER_MS, MIDDLE_AFTER_MS, HARVESTS_AFTER_MS] = [2000, 7000, 20_000];

// True when he did something.
function tend(garden, now) {
  const plots = HIS_PLOTS.map((place) => garden.plots[place]);
  const [left, middle, right] = plots;
  const isOver = plots.some((plot) => ['empty', 'withered'].includes(stageOf(plot, now)))
    || plots.every(({ readyAt }) => readyAt > 0 && now > readyAt + HARVESTS_AFTER_MS);
  if (isOver) plots.forEach((plot, i) => sow(garden, plot, GARDENER, seedKind(i, 1), now));
  else if (isThirsty(left, now - DRINKS_AFTER_MS)) [left, right].forEach((plot) => water(plot, now));
  else if (left.wateredAt > 0 && now > left.wateredAt + MIDDLE_AFTER_MS && isThirsty(middle, now)) water(middle, left.wateredAt + MIDDLE_AFTER_MS);
  else return false;
  return true;
}

// While nobody plays, plants grow, but none withers.
export function wake(world, map, now) {
  for (const { zone } of clansOn(world, map)) {
    const slept = sleptFor(zone, now);
    for (const plot of zone.objects.flatMap(({ garden }) => garden?.plots ?? [])) {
      if (plot.witherAt > now - slept) plot.witherAt += slept;
    }
  }
}

export function step(world, map, now) {
  for (const player of world.on(map).filter(({ watchedGarden }) => watchedGarden)) {
    const garden = gardenOf(player, player.watchedGarden);
    if (!garden) continue;
    ripen(garden, now);
    if (tend(garden, now)) changed(world, player.watchedGarden);
  }
}

export const controls = {
  // {username, growMs, syncMs?, crossFromMs?, crossToMs?}: so long do plants take that are sown from now on in the gardens
  // of the player's clan, and when two of them make a cross.
  garden(world, { username, growMs, ...times }, player) {
    Object.assign(crossing, times);
    for (const { id, type } of clanOf(player)?.zone?.objects ?? []) {
      if (type === 'garden') gardenOf(player, id).growMs = growMs;
    }
  },
};
