// What clans' buildings do by themselves: turrets shoot at strangers, and medical camps heal their own people and walls.
import { clanOf } from './clans.mjs';
import { clansOn, statsOf } from './clanLand.mjs';
import { distance, hurt, strike } from '../fights/combat.mjs';
import * as data from '../world/data.mjs';

const CARE_SECONDS = 2;
const BOLT_WIDTH = 1.2;            // units round the spot it was aimed at
const FLIGHT_SECONDS = [0.12, 4];
const PIERCED_ARMOR = 20;          // or who is dressed well would feel nothing

const nextAt = new WeakMap();      // building → when it shoots or heals again

const isFairGame = (player, clan) => (
  !player.isDead && !player.safezone && !player.isShielded && !player.isArriving && clanOf(player) !== clan);

// Its bolt hits whoever is where it lands, so one can dodge.
function shoot(world, map, clan, turret, target) {
  const { atk, range, aoeRange = 0 } = statsOf(turret);
  const { speed, firesFrom: [right, up] } = data.clanBuildings.get(turret.type).shot;
  const from = { x: turret.x + right, y: turret.y + up };
  const spot = { x: target.x, y: target.y };
  const [shortest, longest] = FLIGHT_SECONDS;
  const flightMs = 1000 * Math.min(Math.max(distance(from, spot) / speed, shortest), longest);
  const { id, type } = turret;
  world.tell(map, 'clan_turret_fire', {
    id, type, fromX: from.x, fromY: from.y, targetX: spot.x, targetY: spot.y, flightMs, aoeRange, rangeRadius: aoeRange ? 0 : range / 2,
  });
  setTimeout(() => {
    const reach = aoeRange / 2 || BOLT_WIDTH;
    for (const player of world.on(map)) {
      if (distance(player, spot) <= reach && isFairGame(player, clan)) hit(world, map, clan, turret, player, atk);
    }
  }, flightMs);
}

// The number comes with the first message, the health with the second.
function hit(world, map, clan, { id, type }, player, atk) {
  const { damage, isCrit } = strike({ atk, accuracy: PIERCED_ARMOR, critical: 10, lifeSteal: 0 }, player.stats);
  world.tell(map, 'clan_turret_hit', {
    id, type, targetUsername: player.username, damage, isCrit, health: Math.max(player.health - damage, 0), maxHealth: player.stats.maxHealth,
  });
  hurt(player, { damage, isCrit }, { name: clan.name });
}

function guard(world, map, clan, turret, now) {
  const { range } = statsOf(turret);
  const near = world.on(map).filter((player) => distance(player, turret) <= range / 2 && isFairGame(player, clan));
  if (near.length === 0) return;
  const target = near.reduce((nearest, player) => (distance(player, turret) < distance(nearest, turret) ? player : nearest));
  nextAt.set(turret, now + data.clanBuildings.get(turret.type).shotSeconds * 1000);
  shoot(world, map, clan, turret, target);
}

function care(world, map, clan, camp, now) {
  const { range, autoHealing } = statsOf(camp);
  nextAt.set(camp, now + CARE_SECONDS * 1000);
  for (const player of world.on(map)) {
    const missing = player.stats.maxHealth - player.health;
    if (clanOf(player) !== clan || player.isDead || missing <= 0 || distance(player, camp) > range / 2) continue;
    player.health += autoHealing;
    world.tell(map, 'clan_heal', { username: player.username, heal: Math.min(autoHealing, missing), health: player.health, maxHealth: player.stats.maxHealth });
  }
  for (const building of clan.zone.objects) {
    const missing = statsOf(building).maxHealth - building.health;
    if (building.state === 'collapsed' || missing <= 0 || distance(building, camp) > range / 2) continue;
    const heal = Math.min(autoHealing, missing);
    building.health += heal;
    world.tell(map, 'clan_object_healed', { id: building.id, newHealth: building.health, heal });
  }
}

export function step(world, map, now) {
  for (const clan of clansOn(world, map)) {
    for (const building of clan.zone.objects) {
      if (building.state === 'collapsed' || now < (nextAt.get(building) ?? 0)) continue;
      if (data.clanBuildings.get(building.type).shot) guard(world, map, clan, building, now);
      else if (building.type === 'medical') care(world, map, clan, building, now);
    }
  }
}
