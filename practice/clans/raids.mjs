// Raids: buildings are struck until they collapse. Then the land is shielded, and its clan has a while for repairs.
import { ask } from '../world/answers.mjs';
import { between, wholeBetween } from '../world/chance.mjs';
import { clanNamed, clanOf, logOfClan, tellClan } from './clans.mjs';
import { abandon, clansOn, findBuilding, mapOf, removeBuilding, restoreBuilding, RIVALS } from './clanLand.mjs';
import { mayStrike, strike } from '../fights/combat.mjs';
import * as data from '../world/data.mjs';
import { log } from '../world/logs.mjs';

const SHIELD_SECONDS = 60;
const DECAY_SECONDS = 300;         // from the collapse to the ruin
const RIVALS_MEND_SECONDS = 270;   // before that: nobody else repairs what belongs to bots
const WARNING_SECONDS = 20;        // from when a clan hears of raiders until they set out
const RAID_SECONDS = 60;
const RAIDERS = [1, 2];            // one is no match for a turret, two are for a few
const PEACE_MS = [8 * 60_000, 15 * 60_000];  // until bots raid a clan that has turrets, and then again

const isShielded = ({ raidShieldUntil }) => raidShieldUntil > Date.now();

function shield(world, clan, seconds) {
  clan.zone.raidShieldUntil = Date.now() + seconds * 1000;
  world.tell(mapOf(world, clan), 'clan_zone_shield', { clanId: clan.id, until: clan.zone.raidShieldUntil });
}

function collapse(world, clan, building) {
  Object.assign(building, { health: 0, state: 'collapsed', decayAt: Date.now() + DECAY_SECONDS * 1000 });
  world.tell(mapOf(world, clan), 'clan_object_collapsed', { id: building.id, decayAt: building.decayAt });
}

// Takes health from a building that stands. `raider` is nobody when it wears away by itself.
export function damage(world, clan, building, { damage: amount, isCrit = false }, raider) {
  building.health = Math.max(Math.round(building.health - amount), 0);
  world.tell(mapOf(world, clan), 'clan_object_damaged', {
    id: building.id, newHealth: building.health, damage: amount, isCrit, attackerUsername: raider?.username ?? '',
  });
  world.store.changed();
  if (building.health > 0) return;
  collapse(world, clan, building);
  const isMain = building.type === 'main';
  logOfClan(world, clan, 'building_destroyed', { building: building.type, enemy: raider ? clanOf(raider)?.name ?? raider.record.displayName : '', main: isMain });
  if (!raider) return;
  ask('razed', raider);
  shield(world, clan, SHIELD_SECONDS);
  if (isMain) log(world, raider.record, 'clan_raid', { clan: clan.name, level: building.level });
}

// What nobody repaired falls to ruin, and without its main building the land is lost.
function decay(world, clan, building) {
  if (building.type === 'main') {
    logOfClan(world, clan, 'zone_lost');
    return abandon(world, clan);
  }
  removeBuilding(world, clan, building);
  logOfClan(world, clan, 'building_decayed', { building: building.type });
}

const findTurret = ({ zone }) => zone?.objects.find(({ type, state }) => state === 'alive' && data.clanBuildings.get(type).shot);

// Bots of another clan go for a turret, the weakest first, and its people hear of it before.
function sendRaiders(world, clan, turret, setOutAt) {
  const foes = world.bots.filter(({ player, recruits, isTired }) => (
    !recruits && !isTired && player.map === mapOf(world, clan) && clanOf(player) && clanOf(player) !== clan));
  const raiders = foes.sort((one, other) => one.player.record.level - other.player.record.level).slice(0, wholeBetween(...RAIDERS));
  if (raiders.length === 0) return;
  tellClan(world, clan, 'notify', { type: 'user', key: 'clan.zone.raiders', args: [clanOf(raiders[0].player).name] });
  for (const bot of raiders) bot.raid(turret, setOutAt, setOutAt + RAID_SECONDS * 1000);
}

// Only who has turrets is raided now and then, and never behind his back.
function waitForRaiders(world, map, clan, now) {
  const { zone } = clan;
  const turret = findTurret(clan);
  const isHere = (player) => player?.client && player.map === map;
  if (!turret || !clan.members.some(({ username }) => isHere(world.players.get(username)))) zone.raidAt = 0;
  else if (!zone.raidAt) zone.raidAt = now + between(...PEACE_MS);
  else if (now >= zone.raidAt && !isShielded(zone)) {
    zone.raidAt = 0;
    sendRaiders(world, clan, turret, now + WARNING_SECONDS * 1000);
  }
}

export function step(world, map, now) {
  for (const clan of clansOn(world, map)) {
    waitForRaiders(world, map, clan, now);
    const isRival = clan.name === RIVALS.name;
    const due = now + (isRival ? RIVALS_MEND_SECONDS * 1000 : 0);
    for (const building of clan.zone.objects.filter(({ decayAt }) => decayAt > 0 && decayAt <= due)) {
      if (isRival) restoreBuilding(world, clan, building);
      else if (clan.zone) decay(world, clan, building);
    }
  }
}

export const answers = {
  // Whoever strikes gives up its own protection.
  clan_object_damage(world, player, { id }) {
    const clan = clansOn(world, player.map).find((one) => findBuilding(one, id));
    const building = findBuilding(clan, id);
    if (!building || clan === clanOf(player) || building.state === 'collapsed' || isShielded(clan.zone) || !mayStrike(player, building)) return;
    player.dropShield();
    damage(world, clan, building, strike(player.stats, { armor: 0, counter: 0 }), player);
  },
};

function firstOf(clan, type) {
  const building = clan?.zone?.objects.find((one) => one.type === type);
  if (!building) throw new Error(`there is no "${type}"`);
  return building;
}

export const controls = {
  // {username, clan?, type, health?, decaySeconds?, shieldSeconds?}: a building of that type, of the player's clan or of
  // another, has so much health, and none of it is a collapse; it falls to ruin so soon; its land is shielded so long.
  building(world, { clan: name, type, health, decaySeconds, shieldSeconds }, player) {
    const clan = name ? clanNamed(world, name) : clanOf(player);
    const building = firstOf(clan, type);
    if (health !== undefined) damage(world, clan, building, { damage: building.health - health });
    if (decaySeconds !== undefined) building.decayAt = Date.now() + decaySeconds * 1000;
    if (shieldSeconds !== undefined) shield(world, clan, shieldSeconds);
    return { id: building.id };
  },

  // {username}: bots set out to raid the player's clan, now.
  raid(world, body, player) {
    const clan = clanOf(player);
    const turret = findTurret(clan);
    if (!turret) throw new Error('only a clan with turrets is raided');
    sendRaiders(world, clan, turret, Date.now());
  },
};
