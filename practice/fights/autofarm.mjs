// Auto-farm: the server walks the player from tile to tile and from monster to monster.
//
// The player's client strikes what it is led to, and whomever its blade touches there: so it is led to where nobody else is.
// The gains come as from any other hit.
import { ask } from '../world/answers.mjs';
import { distance } from './combat.mjs';
import * as data from '../world/data.mjs';
import { today } from '../world/days.mjs';
import { standStill, walkingSpeed, walkTo } from '../world/movement.mjs';

const DAILY_SECONDS = 18_000;
const RADIUS = { min: 10, max: 100 };
const FIRST_WISHES = { tiles: ['farmtile_wood'], radius: 20 };  // work enough round the village
const TELL_SECONDS = 0.2;
const STALLED_SECONDS = 4;   // what nobody strikes is left alone: the blade may be busy with somebody who came up
const ROOM = 3;              // units between a new goal and those whom the blade would strike, or where these stroll
const HURT = 0.4;            // of its health: it rests in the village until it is well
const SELLABLE = ['wood', 'material', 'iron', 'food'];

const texts = (list, allowed) => (Array.isArray(list) ? allowed.filter((text) => list.includes(text)) : []);
const sellOptions = SELLABLE.map((type) => ({ key: type, type, evolved: -1 }));

function readConfig(config) {
  return {
    tiles: texts(config?.tiles, [...data.tiles.keys()]), sell: texts(config?.sell, SELLABLE), kill: texts(config?.kill, [...data.monsters.keys()]),
    radius: Math.min(Math.max(Math.trunc(config?.radius) || RADIUS.min, RADIUS.min), RADIUS.max),
  };
}

// The state of one visit; the day's time and the wishes are remembered.
function session(player) {
  const { date } = today(player.world);
  const saved = player.record.autoFarm ??= { day: date, secondsLeft: DAILY_SECONDS, config: readConfig(FIRST_WISHES) };
  if (saved.day !== date) Object.assign(saved, { day: date, secondsLeft: DAILY_SECONDS });
  player.autoFarm ??= { active: false, centre: { x: player.x, y: player.y }, goal: null, saved };
  return player.autoFarm;
}

function sendState(player) {
  const { active, centre, saved } = session(player);
  player.send('auto_farm_state', {
    active, secondsLeft: Math.floor(saved.secondsLeft), dailySeconds: DAILY_SECONDS, config: saved.config, centerX: centre.x, centerY: centre.y,
  });
}

function sendAutoFarm(player) {
  player.send('auto_farm_catalog', {
    tiles: [...data.tiles.keys()], sell: sellOptions,
    monsters: [...data.monsters.keys()].filter((id) => player.map.packs.some((pack) => pack.id === id))
      .map((id) => ({ id, name: data.titleOf(id) })),
    dailySeconds: DAILY_SECONDS, minRadius: RADIUS.min, maxRadius: RADIUS.max,
  });
  sendState(player);
}

export function stop(player) {
  const farm = session(player);
  if (!farm.active) return;
  farm.active = false;
  farm.goal = null;
  standStill(player, player);
  sendState(player);
}

// The nearest thing that is wanted, stands in the radius, has not just been given up and is nobody else's: nobody whom the blade
// would strike is there, or led there.
function findGoal(player, { saved: { config }, centre, givenUp }) {
  const { map } = player;
  const taken = ask('foes', player).flat().flatMap((foe) => [foe, foe.autoFarm?.goal ?? foe]);
  const isFree = (one) => taken.every((place) => distance(place, one) >= ROOM + (place.radius ?? 0));
  const wanted = [
    ...[...map.tiles.values()].map(({ object }) => object).filter(({ health, type }) => health > 0 && config.tiles.includes(type)),
    ...[...map.monsters.values()].filter(({ row }) => config.kill.includes(row.id)),
  ].filter((one) => distance(one, centre) <= config.radius && one !== givenUp);
  return wanted.reduce((best, one) => ((!best || distance(one, player) < distance(best, player)) && isFree(one) ? one : best), null);
}

export const replay = [{ progress: 0.98, tell: sendAutoFarm }];

export function walk(world, map, now, seconds) {
  for (const player of world.on(map)) farmOn(player, seconds, now);
}

function farmOn(player, seconds, now) {
  const farm = player.autoFarm;
  if (farm && farm.saved.day !== today(player.world).date) sendState(player);  // with the new day's time
  if (!farm?.active) return;
  farm.saved.secondsLeft = Math.max(0, farm.saved.secondsLeft - seconds);
  if (player.isDead || farm.saved.secondsLeft === 0) return stop(player);
  chooseGoal(player, farm, now);
  walkToGoal(player, farm, seconds, now);
}

// Goes on with a goal for as long as somebody strikes it.
function chooseGoal(player, farm, now) {
  const village = player.map.spawn;
  const isResting = player.health < player.stats.maxHealth * (farm.goal === village ? 1 : HURT);
  if (farm.wasMoving || farm.goal?.health !== farm.goalHealth) farm.stalledAt = now + STALLED_SECONDS * 1000;
  farm.goalHealth = farm.goal?.health;
  if (isResting) farm.goal = village;
  else if (!farm.goal || farm.goal === village || farm.goal.health <= 0) farm.goal = findGoal(player, farm);
  else if (now > farm.stalledAt) [farm.goal, farm.givenUp] = [null, farm.goal];
}

// It steps up to the side of a tile from which it came, so that the tile stays in sight, and close to a monster.
function walkToGoal(player, farm, seconds, now) {
  const aside = data.tiles.has(farm.goal?.type) ? 0.6 * (player.x < farm.goal.x ? -1 : 1) : 0;
  const spot = farm.goal && { x: farm.goal.x + aside, y: farm.goal.y - 0.1 };
  const away = spot ? distance(spot, player) : 0;
  const isMoving = away > (farm.goal?.row ? 0.6 : 0.1);
  if (isMoving) {
    const step = Math.min(walkingSpeed(player.stats.speed) * seconds, away);
    const [directionX, directionY] = [(spot.x - player.x) / away, (spot.y - player.y) / away];
    walkTo(player, { x: player.x + directionX * step, y: player.y + directionY * step, directionX, directionY, speedFactor: 1 });
    player.map.stream(player);
  } else if (farm.wasMoving) {
    standStill(player, player);
  }
  if (isMoving !== farm.wasMoving || now >= (farm.tellAt ?? 0)) {
    farm.tellAt = now + TELL_SECONDS * 1000;
    player.send('auto_move', { x: player.x, y: player.y, dirX: player.directionX, dirY: player.directionY, moving: isMoving, speedFactor: 1 });
  }
  farm.wasMoving = isMoving;
}

export const answers = {
  auto_farm_start(world, player, { config }) {
    const farm = session(player);
    farm.saved.config = readConfig(config);
    Object.assign(farm, {
      active: farm.saved.secondsLeft > 0 && !player.isDead, centre: { x: player.x, y: player.y }, goal: null, givenUp: null, wasMoving: false,
    });
    world.store.changed();
    sendState(player);
  },
  auto_farm_config(world, player, { config }) {
    session(player).saved.config = readConfig(config);
    world.store.changed();
    sendState(player);
  },
  auto_farm_stop: (world, player) => stop(player),
};
