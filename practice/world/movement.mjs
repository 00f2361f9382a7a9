// Walking and travelling: what a player reports of itself and what the others hear of it.
const PAUSE_GRACE_MS = 20_000;
const PAUSE_KICK = 4410;

// Units per second for a speed stat: from 3, ever more slowly towards 15.
export function walkingSpeed(stat) {
  const above = Math.max(stat - 3, 0);
  return 3 + (12 * above) / (above + 150);
}

// A step of what the server itself moves, towards a point; true when it is reached. Each takes a tenth of a second.
export function stepTowards(creature, goal, speed) {
  const away = Math.hypot(goal.x - creature.x, goal.y - creature.y);
  const step = Math.min(speed * 0.1, away);
  if (away < 0.05) return true;
  [creature.directionX, creature.directionY] = [(goal.x - creature.x) / away, (goal.y - creature.y) / away];
  Object.assign(creature, creature.map.clamp({ x: creature.x + creature.directionX * step, y: creature.y + creature.directionY * step }));
  return step === away;
}

// The result only permits the journey: the client leaves and joins again with the new map.
export function travel(player, map, { x, y } = map.arrival()) {
  Object.assign(player.record, { mapId: map.id, x, y });
  player.isTravelling = true;
  player.world.store.changed();
  player.send('switch_map_result', { success: true, mapId: map.id, mapName: map.row.title });
}

const isPlace = (...values) => values.every(Number.isFinite);
export const finite = (value) => (Number.isFinite(value) ? value : 0);

function place(player, x, y, directionX, directionY) {
  Object.assign(player, player.map.clamp({ x, y }), { directionX, directionY });
}

// Moves are collected and go out together every twentieth of a second.
export function walkTo(player, { x, y, directionX, directionY, speedFactor, clientTime = 0 }) {
  place(player, x, y, directionX, directionY);
  player.map.moves.push({ player, at: Date.now(), x: player.x, y: player.y, directionX, directionY, speedFactor, clientTime });
}

export function standStill(player, { x, y, directionX = player.directionX, directionY = player.directionY }) {
  const { world, map, username } = player;
  place(player, x, y, directionX, directionY);
  flushMoves(world, map);
  world.tell(map, 'remotePlayerStop', { username, x: player.x, y: player.y, directionX, directionY, serverTime: Date.now(), speedFactor: 0 }, player);
}

export function flushMoves(world, map) {
  if (map.moves.length === 0) return;
  const moves = map.moves;
  map.moves = [];
  const now = Date.now();
  for (const listener of world.players.values()) {
    if (listener.map !== map || !listener.client) continue;
    const heard = moves.filter(({ player }) => player !== listener);
    if (heard.length === 0) continue;
    if (listener.takesBatches) {
      listener.send('mvb', {
        t: now,
        m: heard.map(({ player, at, x, y, directionX, directionY, speedFactor, clientTime }) => (
          [player.username, x, y, directionX, directionY, speedFactor, now - at, clientTime])),
      });
    } else {
      for (const { player, at, ...move } of heard) listener.send('remotePlayerMove', { username: player.username, ...move, serverTime: at });
    }
  }
}

function sendPlayers(player) {
  const others = player.world.on(player.map).filter((other) => other !== player);
  player.send('load_other_player', Object.fromEntries(others.map((other) => [other.username, other.describe()])));
}

export const replay = [{ progress: 0.7, step: 'players', tell: sendPlayers }];

export const answers = {
  client_caps(world, player, { mvb }) {
    player.takesBatches = Boolean(mvb);
  },

  move(world, player, { positionX: x, positionY: y, directionX, directionY, speedFactor, deltaTime, clientTime }) {
    // The message sent right after a join only says "here I am": no time has passed and it names no place.
    if (!(deltaTime > 0) || !isPlace(x, y, directionX, directionY) || player.isDead || player.autoFarm?.active) return;
    walkTo(player, { x, y, directionX, directionY, speedFactor: finite(speedFactor), clientTime: finite(clientTime) });
    player.map.stream(player);
  },

  stop(world, player, { positionX: x, positionY: y, directionX, directionY }) {
    if (!isPlace(x, y, directionX, directionY) || player.isDead || player.autoFarm?.active) return;
    standStill(player, { x, y, directionX, directionY });
    player.map.stream(player);
  },

  ping: (world, player) => player.send('ping', `${player.x}, ${player.y}`),

  switchMapRequest(world, player, { mapId }) {
    const map = world.maps.get(mapId);
    const refuse = (reason) => player.send('switch_map_result', { success: false, mapId: String(mapId), reason });
    if (!map || map === player.map) return refuse('map.switch.error');
    if (player.isDead) return refuse('map.switch.dead');
    if (player.record.level < map.row.requires.level) return refuse('map.switch.level');
    travel(player, map);
  },

  player_pause(world, player) {
    clearTimeout(player.pauseTimer);
    player.pauseTimer = setTimeout(() => {
      player.send('pause_kick', {});
      player.client?.leave(PAUSE_KICK);
    }, PAUSE_GRACE_MS);
  },
  player_resume: (world, player) => clearTimeout(player.pauseTimer),
};
