// Clans' land: a square on the map with a main building in its middle, where its members build. What they build, and at
// what price, is told in clanOrders.mjs.
import crypto from 'node:crypto';
import { allClans, clanChanged, clanNamed, clanOf, logAsMember, rankOf } from './clans.mjs';
import * as data from '../world/data.mjs';

const FIRST_SIZE = 14, EXPANSION = 2, LARGEST = 24;  // units to a side
const WAY_BETWEEN = 1;          // units from village or neighbour
const BUILD_MODE_SECONDS = 10;  // it stays on or off for at least so long
const NEAREST_FIRST = 2;        // units from one place that is tried for a clan to the next

// A clan of the bots holds armed land from the start, off the newcomers' way.
export const RIVALS = { name: 'Highlanders', map: 'map_meadow', x: 30, y: 36, buildings: ['storage', 'medical', 'ballista', 'ballista', 'cannon'] };
const HOMESTEAD = { map: 'map_meadow', x: -7, y: 23, buildings: ['storage', 'garden'] };  // of clans that tests make
const ROUND_THE_HALL = [[-4.5, 0], [4.5, 0], [-4.5, -4.5], [4.5, -4.5], [-4.5, 3.5], [4.5, 3.5]];  // where those buildings stand

export const newClan = () => ({ zone: null });

export const clansOn = (world, map) => allClans(world).filter(({ zone }) => zone?.mapId === map.id);
export const mapOf = (world, { zone }) => world.maps.get(zone.mapId);
export const mayBuild = (player) => !['', 'member'].includes(rankOf(player));

// ---- buildings

export const hallOf = ({ objects }) => objects.find(({ type }) => type === 'main');
export const DOORSTEP = 0.6;  // from a building to who stands before it: nothing else has room there
export const beforeDoor = ({ x, y }) => ({ x, y: y - DOORSTEP });
export const findBuilding = (clan, objectId) => clan?.zone?.objects.find(({ id }) => id === objectId);

// By how much its upgrades have made a building stronger, in percent, is its own luck; reach and room grow with each level.
export function statsOf({ type, level, upgradeRate }) {
  const row = data.clanBuildings.get(type);
  const stronger = (value) => value && Math.round(value * (1 + upgradeRate / 100));
  const larger = (value, step) => value && value + (level - 1) * step;
  return {
    maxHealth: stronger(row.health), atk: stronger(row.atk), autoHealing: stronger(row.autoHealing),
    range: larger(row.range, 0.5), aoeRange: row.aoeRange, storageSlot: larger(row.storageSlot, 4), gardenPlot: row.gardenPlot,
  };
}

// With all it can do. What it holds is its clan's business.
export function describeBuilding({ store, garden, ...building }) {
  const { maxHealth, ...stats } = statsOf(building);
  return {
    ...building, maxHealth, range: stats.range ?? 0, storageSlot: stats.storageSlot ?? 0, gardenPlot: stats.gardenPlot ?? 0,
    stats: Object.entries(stats).filter(([, value]) => value).map(([key, value]) => ({ key, value })),
  };
}

// What a building takes at a place: its ground, and as much behind it as it would hide.
function footprint(type, { x, y }) {
  const { hitbox: [width, height, right, up], bar } = data.clanBuildings.get(type);
  return { left: x + right - width / 2, right: x + right + width / 2, bottom: y + up - height / 2, top: y + Math.max(up + height / 2, bar * 0.6) };
}

const areApart = (one, other, gap) => (
  one.left - other.right >= gap || other.left - one.right >= gap || one.bottom - other.top >= gap || other.bottom - one.top >= gap);

const squareOf = ({ centerX: x, centerY: y, size }) => ({ left: x - size / 2, right: x + size / 2, bottom: y - size / 2, top: y + size / 2 });

export const isOnLand = ({ centerX, centerY, size }, { x, y }) => Math.max(Math.abs(x - centerX), Math.abs(y - centerY)) <= size / 2;

// Where a building has room, as near to a place as can be; undefined where there is none.
export function roomFor({ zone }, type, near) {
  const land = squareOf(zone);
  const spots = [];
  for (let x = land.left; x <= land.right; x += 0.5) {
    for (let y = land.bottom; y <= land.top; y += 0.5) spots.push({ x, y, away: Math.hypot(x - near.x, y - near.y) });
  }
  return spots.sort((one, other) => one.away - other.away).find((spot) => {
    const ground = footprint(type, spot);
    return ground.left >= land.left && ground.right <= land.right && ground.bottom >= land.bottom && ground.top <= land.top
      && zone.objects.every((other) => areApart(ground, footprint(other.type, other), 0.5));
  });
}

export function addBuilding({ zone }, type, { x, y }, more = {}) {
  const building = { id: crypto.randomUUID(), type, x, y, level: 1, upgradeRate: 0, rarity: 'common', state: 'alive', decayAt: 0, justBuilt: false, skin: '', ...more };
  building.health = statsOf(building).maxHealth;
  zone.objects.push(building);
  return building;
}

// It has been built down, or is a ruin at last.
export function removeBuilding(world, clan, building) {
  clan.zone.objects.splice(clan.zone.objects.indexOf(building), 1);
  world.tell(mapOf(world, clan), 'clan_object_destroyed', { id: building.id });
  clanChanged(world, clan);
}

export function restoreBuilding(world, clan, building) {
  const { maxHealth } = statsOf(building);
  Object.assign(building, { state: 'alive', decayAt: 0, health: maxHealth });
  world.tell(mapOf(world, clan), 'clan_object_restored', { id: building.id, health: maxHealth, maxHealth });
  world.store.changed();
}

// ---- land

function describeZone({ id, name, zone: { objects, centerX, centerY, size, buildMode, buildModeNextToggleAt, raidShieldUntil, upkeepDecayAt } }) {
  const skinEvolved = Math.min(Math.floor(hallOf({ objects }).level / 3), 2);
  return {
    clanId: id, clanName: name, centerX, centerY, size, skinEvolved, buildMode, buildModeNextToggleAt, raidShieldUntil, upkeepDecayAt,
    objects: objects.map(describeBuilding),
  };
}

// To everyone who sees it. The land is drawn anew then.
export const showZone = (world, clan) => world.tell(mapOf(world, clan), 'clanzone_upsert', describeZone(clan));

const sendZones = (player) => player.send('clanzone_list', { zones: clansOn(player.world, player.map).map(describeZone) });

export const replay = [{ progress: 0.86, tell: sendZones }];

export function clanInfo(world, { zone }) {
  const count = (type) => zone?.objects.filter((building) => building.type === type).length ?? 0;
  return { hasZone: Boolean(zone), storageCount: count('storage'), medicalCount: count('medical'), ballistaCount: count('ballista'), cannonCount: count('cannon') };
}

// Why a clan can't have this square; null if it can.
export function whyNotHere(world, map, clan, square) {
  const land = squareOf(square);
  const edge = map.size / 2 - 1;
  if (!map.rules.clanBuild) return 'wrong_map';
  if (land.left < -edge || land.bottom < -edge || land.right > edge || land.top > edge) return 'no_room';
  const villages = map.safezones.map(({ xMin, xMax, yMin, yMax }) => ({ left: xMin, right: xMax, bottom: yMin, top: yMax }));
  if (!villages.every((village) => areApart(land, village, WAY_BETWEEN))) return 'near_village';
  const neighbours = clansOn(world, map).filter((other) => other !== clan).map(({ zone }) => squareOf(zone));
  return neighbours.every((neighbour) => areApart(land, neighbour, WAY_BETWEEN)) ? null : 'near_clan';
}

// Trees, rocks and plants make room for the land and its fence.
const covers = (zone) => (place) => isOnLand({ ...zone, size: zone.size + 2 }, place);

function coverGround(world, clan) {
  const map = mapOf(world, clan);
  const ids = map.cover(covers(clan.zone));
  if (ids.length > 0) world.tell(map, 'clanzone_hide_objects', { ids });
}

export const firstSquare = ({ x, y }) => ({ centerX: Math.round(x), centerY: Math.round(y), size: FIRST_SIZE });

export function found(world, map, clan, square) {
  clan.zone = { mapId: map.id, ...square, buildMode: false, buildModeNextToggleAt: 0, raidShieldUntil: 0, upkeepDecayAt: 0, objects: [] };
  addBuilding(clan, 'main', { x: square.centerX, y: square.centerY });
  coverGround(world, clan);
  showZone(world, clan);
  clanChanged(world, clan);
}

// The same land, a step larger; null when it is as large as can be.
export const largerSquare = ({ centerX, centerY, size }) => (size >= LARGEST ? null : { centerX, centerY, size: size + EXPANSION });
export const stepsOf = ({ size }) => (size - FIRST_SIZE) / EXPANSION;

export function expand(world, clan, { size }) {
  clan.zone.size = size;
  coverGround(world, clan);
  showZone(world, clan);
  world.store.changed();
}

// Nothing of it is left, and the wild comes back.
export function abandon(world, clan) {
  const { zone } = clan;
  const map = mapOf(world, clan);
  clan.zone = null;
  world.tell(map, 'clanzone_removed', { clanId: clan.id });
  const chunks = map.uncover(covers(zone));
  for (const player of world.on(map)) {
    chunks.forEach((chunk) => player.chunks.delete(chunk));
    map.stream(player);
  }
  clanChanged(world, clan);
}

export function dissolved(world, clan) {
  if (clan.zone) abandon(world, clan);
}

// ---- time, which stands still on a map where nobody plays: who sleeps a night doesn't wake without land

export function step(world, map, now) {
  for (const { zone } of clansOn(world, map)) zone.playedAt = now;
}

// For how long nobody has played where this land lies.
export const sleptFor = ({ playedAt }, now) => now - (playedAt ?? now);

export function wake(world, map, now) {
  for (const clan of clansOn(world, map)) {
    const { zone } = clan;
    const slept = sleptFor(zone, now);
    const putOff = (record, times) => times.filter((time) => record[time] > 0).forEach((time) => { record[time] += slept; });
    putOff(zone, ['eatenAt', 'upkeepDecayAt', 'wearAt', 'raidAt']);
    for (const building of zone.objects) putOff(building, ['decayAt']);
    if (slept > 0) showZone(world, clan);
  }
}

// ---- from the start, and for tests

// As near as there is room, the clan gets land with these buildings.
function settle(world, clan, { map: mapId, x, y, buildings }) {
  const map = world.maps.get(mapId);
  const places = [];
  for (let right = -60; right <= 60; right += NEAREST_FIRST) {
    for (let up = -60; up <= 60; up += NEAREST_FIRST) places.push({ x: x + right, y: y + up, away: Math.hypot(right, up) });
  }
  const square = places.sort((one, other) => one.away - other.away).map(firstSquare).find((place) => !whyNotHere(world, map, clan, place));
  found(world, map, clan, square);
  build(world, clan, buildings);
}

function build(world, clan, types) {
  const { centerX, centerY, objects } = clan.zone;
  for (const type of types) {
    const [right, up] = ROUND_THE_HALL[(objects.length - 1) % ROUND_THE_HALL.length];
    const spot = roomFor(clan, type, { x: centerX + right, y: centerY + up });
    if (!spot) throw new Error(`there is no room for "${type}"`);
    addBuilding(clan, type, spot);
  }
  showZone(world, clan);
  clanChanged(world, clan);
}

export function populate(world, map) {
  for (const { zone } of clansOn(world, map)) map.cover(covers(zone));
  const rivals = map.id === RIVALS.map && clanNamed(world, RIVALS.name);
  if (rivals && !rivals.zone) settle(world, rivals, RIVALS);
}

// A clan that a test makes has land beside the village, unless it says { land: false }.
export function clanGiven(world, clan, { land = true }) {
  if (land && !clan.zone) settle(world, clan, HOMESTEAD);
}

export const respawnPlaces = (player) => {
  const clan = clanOf(player);
  return clan?.zone ? { clanZone: { map: mapOf(player.world, clan), ...beforeDoor(hallOf(clan.zone)) } } : {};
};

export const answers = {
  clanBuildModeRequest(world, player, { enabled }) {
    const clan = clanOf(player);
    const refuse = (code) => player.notify(`clan.zone.${code}`);
    if (!clan?.zone) return refuse('none');
    if (!mayBuild(player)) return refuse('rank');
    const { zone } = clan;
    if (zone.buildModeNextToggleAt > Date.now()) return refuse('locked');
    if (zone.buildMode === Boolean(enabled)) return;
    zone.buildMode = Boolean(enabled);
    zone.buildModeNextToggleAt = Date.now() + BUILD_MODE_SECONDS * 1000;
    for (const building of zone.objects) building.justBuilt = false;
    world.tell(mapOf(world, clan), 'clan_build_mode', { clanId: clan.id, buildMode: zone.buildMode, nextToggleAt: zone.buildModeNextToggleAt });
    logAsMember(player, 'build_mode', { on: zone.buildMode });
  },

  clanDeleteZoneRequest(world, player) {
    const clan = clanOf(player);
    const answer = (ok, code) => player.send('clanzone_result', { action: 'delete', ok, code, message: '' });
    if (!clan?.zone) return answer(false, 'none');
    if (rankOf(player) !== 'leader') return answer(false, 'rank');
    const { level } = hallOf(clan.zone);
    abandon(world, clan);
    logAsMember(player, 'zone_delete', { level });
    answer(true, 'deleted');
  },
};

export const controls = {
  // {username, clan?, add?, at?, buildMode?, size?}: the land of the player's clan, or of another, gets buildings of these
  // types, build mode at once and free to change; and the player stands before the building of the type `at`.
  clanLand(world, { clan: name, add = [], at, buildMode, size }, player) {
    const clan = name ? clanNamed(world, name) : clanOf(player);
    if (!clan?.zone) throw new Error('this clan has no land');
    const { zone } = clan;
    if (size) expand(world, clan, { size });
    if (buildMode !== undefined) Object.assign(zone, { buildMode, buildModeNextToggleAt: 0 });
    build(world, clan, add);
    if (!at) return { clanId: clan.id, zone: describeZone(clan) };
    const building = zone.objects.findLast(({ type }) => type === at);
    if (!building) throw new Error(`there is no "${at}"`);
    const { x, y } = beforeDoor(building);
    player.moveTo(x, y);
    return { id: building.id, clanId: clan.id, zone: describeZone(clan) };
  },
};
