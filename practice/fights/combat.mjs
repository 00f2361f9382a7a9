// Hits, death and respawn. The server decides every outcome; a client only asks for a hit.
import { ask, gather } from '../world/answers.mjs';
import { between } from '../world/chance.mjs';
import { log } from '../world/logs.mjs';
import { dropOfFallen } from '../things/loot.mjs';
import { finite, flushMoves, travel } from '../world/movement.mjs';

const ARMOR_MITIGATION = 400;
const REACH = 5;                 // two figures, a mount and what they moved on the way
const SHORTEST_CYCLE_MS = 90;    // no attack rate is faster
const RESPAWN_SHIELD_SECONDS = 60;

// From one blow to the next, by the attack speed.
export const swingSeconds = (atkSpeed) => 1 / (1.5 + (6 * Math.min(atkSpeed, 400)) / 400);

// Both sides bring atk, accuracy, critical, lifeSteal, armor and counter.
export function strike(attacker, defender, random = Math.random) {
  const armor = Math.max(defender.armor - attacker.accuracy, 0);
  let damage = Math.max((attacker.atk - armor / 2) * (1 - armor / (armor + ARMOR_MITIGATION)), 1);
  const isCrit = random() < attacker.critical * 0.005;
  if (isCrit) damage *= 2;
  const share = (points) => (random() < points * 0.005 ? damage * between(0.3, 0.5, random) : 0);
  return { damage, isCrit, lifestealHeal: share(attacker.lifeSteal), reflectDamage: share(defender.counter) };
}

export const tileDamage = (attack, base) => Math.floor(Math.max(attack, 0) / 100) + base;

export const distance = (one, other) => Math.hypot(one.x - other.x, one.y - other.y);

// Whether a player may strike this now: alive, near enough and not faster than any weapon swings.
export function mayStrike(player, target) {
  const now = Date.now();
  if (player.isDead || distance(player, target) > REACH || now - player.lastHitAt < SHORTEST_CYCLE_MS) return false;
  player.lastHitAt = now;
  return true;
}

export const isProtected = (player) => Boolean(player.safezone) || player.inInvasionZone || player.isShielded;

function tellHealth(player, hit, attacker, except) {
  player.world.tell(player.map, 'playerTakenDamage', {
    username: player.username, health: player.health, maxHealth: player.stats.maxHealth, attackerUsername: attacker.username ?? '',
    damage: 0, isCrit: false, lifestealHeal: 0, reflectDamage: 0, isReflect: false, isPvp: false, ...hit,
  }, except);
}

// Takes health from a player and tells everyone on the map. The killer is named when this was the last hit.
export function hurt(player, hit, attacker) {
  if (player.isDead) return;
  player.health -= hit.damage;
  tellHealth(player, hit, attacker);
  ask('struck', player);
  if (player.isDead) die(player, attacker);
}

// Life stolen from a foe and damage thrown back by it. This message alone carries the attacker's health.
export function settleAttacker(attacker, { lifestealHeal, reflectDamage }, defender, except) {
  if (lifestealHeal <= 0 && reflectDamage <= 0) return;
  attacker.health += lifestealHeal;
  attacker.health -= reflectDamage;
  tellHealth(attacker, { damage: reflectDamage, isReflect: true }, defender, except);
  if (attacker.isDead) die(attacker, defender);
}

function die(player, killer) {
  const { world, map, username } = player;
  const notice = { username, killerName: killer.name ?? '', killerUsername: killer.username ?? '' };
  player.send('playerDeath', notice);
  world.tell(map, 'playerRemoteDeath', notice, player);
  const victor = world.players.get(killer.username);
  const lost = dropOfFallen(player);
  if (lost) player.notify('msg.loot_dropped');
  log(world, player.record, 'death', { ...(killer.kind ? { by: killer.kind } : { name: killer.name ?? '' }), ...(lost && { lost: [lost] }) });
  if (!victor) return;
  ask('defeated', victor);
  log(world, victor.record, 'kill', { name: player.record.displayName });
}

function respawn(player, { x, y }) {
  const { world, map, username } = player;
  player.health = player.stats.maxHealth;
  Object.assign(player, { x, y, isTravelling: false });
  player.send('respawnResult', { username, health: player.health, maxHealth: player.stats.maxHealth, x: player.x, y: player.y });
  world.tell(map, 'playerRemoteRespawn', { username, health: player.health, x: player.x, y: player.y }, player);
  map.stream(player);
  if (map.rules.allowShield && !player.hasStarterShield) player.shieldFor(RESPAWN_SHIELD_SECONDS);
}

// Whoever rises on another map lies where he fell until he leaves.
export function left(player) {
  if (!player.isTravelling || !player.isDead) return;
  player.record.health = null;  // he arrives unhurt
  if (!player.record.isNewcomer) player.shieldFor(RESPAWN_SHIELD_SECONDS);
}

export const answers = {
  // Swings are shown to the others; each one names its length.
  attackBroadcast(world, player, { cycleSeconds }) {
    flushMoves(world, player.map);
    world.tell(player.map, 'remotePlayerAttack', { username: player.username, cycleSeconds: finite(cycleSeconds) }, player);
  },
  stopAttack(world, player) {
    flushMoves(world, player.map);
    world.tell(player.map, 'remotePlayerStopAttack', player.username, player);
  },

  attackPlayerRequest(world, player, { targetUsername }) {
    const target = world.players.get(targetUsername);
    if (!target || target === player || target.map !== player.map || target.isDead || !player.map.rules.pvpEnabled) return;
    if (isProtected(player) || isProtected(target) || !mayStrike(player, target)) return;
    const outcome = strike(player.stats, target.stats);
    hurt(target, { ...outcome, isPvp: true }, { username: player.username, name: player.record.displayName });
    target.wasHitBy?.(player);
    // Its own client learns the attacker's health from the result, the others as after any other hit.
    settleAttacker(player, outcome, { username: target.username, name: target.record.displayName }, player);
    player.send('combatResult', {
      attackerUsername: player.username, defenderUsername: target.username, ...outcome, attackerNewHp: player.health,
    });
  },

  // The figure fell in the client's own account, as against the training dummy.
  playerDeathRequest(world, player) {
    if (player.isDead) return;
    player.health = 0;
    die(player, {});
  },

  respawnRequest(world, player, { respawnPoint }) {
    if (!player.isDead) return player.send('respawn_denied', { reason: 'not_dead' });
    const { map } = player;
    const places = new Map(Object.entries({ mainTown: { map, ...map.arrival() }, ...gather('respawnPlaces', player) }));
    if (!places.has(respawnPoint)) return player.send('respawn_denied', { reason: 'no_clan_zone' });
    if (world.tests.refuseRespawn) return player.send('respawn_denied', { reason: 'refused' });
    const place = places.get(respawnPoint);
    if (place.map === map) respawn(player, place);
    else travel(player, place.map, place);
  },

  shield_off(world, player) {
    player.dropShield();
  },
};

export const controls = {
  // {refuse}: every respawn is refused.
  respawn(world, { refuse }) {
    world.tests.refuseRespawn = refuse;
  },
};
