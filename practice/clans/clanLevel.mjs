// What clans give for their land: stones, which raise the clan's level row by row, and the upkeep that its buildings need
// day by day. When that runs out they begin to wear away after a while. Each level brings war merit, once a day.
import { clanById, clanChanged, clanOf, logAsMember, logOfClan, rankOf, tellClan } from './clans.mjs';
import { clansOn, mapOf, RIVALS, statsOf } from './clanLand.mjs';
import { addToBag, countSpare, findSpare, takeSpare } from '../things/items.mjs';
import { log, named } from '../world/logs.mjs';
import { damage } from './raids.mjs';
import { today } from '../world/days.mjs';

const STONES_PER_LEVEL = 20;
const HIGHEST_LEVEL = 5;
const STACKS = { material: 500, wood: 200, iron: 100 };
const SLOTS = 20;
const NEED = { material: 24, wood: 12, iron: 6 };            // a day, for each level of each building
const FIRST_STOCK = { material: 400, wood: 200, iron: 100 };
const GRACE_SECONDS = 60;    // from when nothing is left until buildings wear away
const WEAR_SECONDS = 5;
const WEAR_SHARE = 0.05;
const DAY_MS = 24 * 60 * 60 * 1000;

export const newClan = () => ({
  level: 0, stones: Array(HIGHEST_LEVEL).fill(0), meritOn: '',  // the last day that brought merit
  upkeep: { ...FIRST_STOCK, eaten: { material: 0, wood: 0, iron: 0 } },  // `eaten` is less than one piece
});

export const clanInfo = (world, { level }) => ({ level });

const TYPES = Object.keys(STACKS);
const capitalised = (type) => type[0].toUpperCase() + type.slice(1);
const forEachType = (prefix, valueOf) => Object.fromEntries(TYPES.map((type) => [`${prefix}${capitalised(type)}`, valueOf(type)]));

const needOf = ({ zone }, type) => NEED[type] * (zone?.objects.reduce((sum, { level }) => sum + level, 0) ?? 0);
const slotsOf = ({ upkeep }) => TYPES.reduce((sum, type) => sum + Math.ceil(upkeep[type] / STACKS[type]), 0);
const roomFor = (clan, type) => Math.ceil(clan.upkeep[type] / STACKS[type]) * STACKS[type] - clan.upkeep[type] + (SLOTS - slotsOf(clan)) * STACKS[type];

const meritADay = ({ level }) => level;

const describeLevel = (clan) => ({
  clanId: clan.id, level: clan.level, stones: clan.stones, perLevel: STONES_PER_LEVEL, maxLevel: HIGHEST_LEVEL, dailyMerit: meritADay(clan),
});

const describeUpkeep = (clan) => ({
  clanId: clan.id, ...Object.fromEntries(TYPES.map((type) => [type, clan.upkeep[type]])),
  ...forEachType('pending', () => 0), ...forEachType('need', (type) => needOf(clan, type)), ...forEachType('stack', (type) => STACKS[type]),
  slots: SLOTS, decayAt: clan.zone?.upkeepDecayAt ?? 0, active: Boolean(clan.zone),
});

const tellLevel = (world, clan) => tellClan(world, clan, 'clan_level_state', describeLevel(clan));
const tellUpkeep = (world, clan) => tellClan(world, clan, 'clan_upkeep_state', describeUpkeep(clan));

// ---- what the level brings

function earnMerit(world, clan) {
  const { date } = today(world);
  const merit = meritADay(clan);
  if (clan.meritOn === date || merit === 0) return;
  clan.meritOn = date;
  clan.merit += merit;
  logOfClan(world, clan, 'clan_daily_merit', { level: clan.level, merit });
  clanChanged(world, clan);
}

// ---- what the land eats

function showDecay(world, clan, decayAt) {
  clan.zone.upkeepDecayAt = decayAt;
  world.tell(mapOf(world, clan), 'clan_zone_upkeep', { clanId: clan.id, decayAt });
}

function setDecay(world, clan, decayAt) {
  clan.zone.wearAt = decayAt;
  showDecay(world, clan, decayAt);
  if (decayAt > 0) logOfClan(world, clan, 'upkeep_unpaid', { hours: Math.ceil((decayAt - Date.now()) / 3_600_000) });
  else logOfClan(world, clan, 'upkeep_restored');
  tellUpkeep(world, clan);
}

// Buildings count down from when anything is missing.
function checkStock(world, clan) {
  const isMissing = TYPES.some((type) => clan.upkeep[type] === 0);
  if (isMissing !== clan.zone.wearAt > 0) setDecay(world, clan, isMissing ? Date.now() + GRACE_SECONDS * 1000 : 0);
}

function eat(clan, now) {
  const { upkeep, zone } = clan;
  const days = (now - (zone.eatenAt ?? now)) / DAY_MS;
  zone.eatenAt = now;
  for (const type of TYPES) {
    upkeep.eaten[type] += needOf(clan, type) * days;
    const pieces = Math.floor(upkeep.eaten[type]);
    upkeep.eaten[type] -= pieces;
    upkeep[type] = Math.max(upkeep[type] - pieces, 0);
  }
}

// From the first time on each ruin counts down by itself.
function wearAway(world, clan, now) {
  if (clan.zone.upkeepDecayAt > 0) showDecay(world, clan, 0);
  clan.zone.wearAt = now + WEAR_SECONDS * 1000;
  for (const building of clan.zone.objects.filter(({ state }) => state !== 'collapsed')) {
    damage(world, clan, building, { damage: Math.ceil(statsOf(building).maxHealth * WEAR_SHARE) });
  }
}

export function step(world, map, now) {
  for (const clan of clansOn(world, map).filter(({ name }) => name !== RIVALS.name)) {
    earnMerit(world, clan);
    eat(clan, now);
    checkStock(world, clan);
    if (clan.zone.wearAt > 0 && now >= clan.zone.wearAt) wearAway(world, clan, now);
  }
}

// ---- what its leaders give and take back

const answer = (player, op, { refusal, tier = -1, stacks = [] }) => (
  player.send('clan_level_result', { op, success: !refusal, message: refusal ?? '', tier, stacks }));

const mayGive = (player) => ['leader', 'deputy'].includes(rankOf(player));

// It stands in the player's own log and in the clan's.
function logBoth(player, clan, ownType, clansType, thing) {
  log(player.world, player.record, ownType, { clan: clan.name, items: [thing] });
  logAsMember(player, clansType, { items: [thing] });
}

function depositStone(clan, player, { itemId }) {
  const stone = findSpare(player, 'stone', itemId);
  if (!stone) return { refusal: 'msg.clan_level.changed' };
  const tier = stone.evolved;
  if (tier !== clan.level || clan.level >= HIGHEST_LEVEL) return { refusal: 'msg.clan_level.changed' };
  const stacks = takeSpare(player, 'stone', 1, tier);
  clan.stones[tier] += 1;
  logBoth(player, clan, 'clan_stone_deposit', 'level_stone_deposit', named(stone));
  return { tier, stacks };
}

function withdrawStone(clan, player, { tier }) {
  if (!(Number.isInteger(tier) && tier >= clan.level && clan.stones[tier] > 0)) return { refusal: 'msg.clan_level.changed' };
  const stacks = addToBag(player, 'stone', 1, tier);
  if (!stacks) return { refusal: 'msg.bag_full' };
  clan.stones[tier] -= 1;
  logBoth(player, clan, 'clan_stone_withdraw', 'level_stone_withdraw', { t: 'stone', e: tier, q: 1 });
  return { tier, stacks };
}

function depositUpkeep(clan, player, { itemId, quantity }) {
  const type = player.record.items.find(({ id }) => id === itemId)?.itemType;
  if (!TYPES.includes(type)) return { refusal: 'msg.clan_upkeep.changed' };
  const amount = Math.floor(Math.min(quantity, countSpare(player, type), roomFor(clan, type)));
  if (!(amount >= 1)) return { refusal: roomFor(clan, type) === 0 ? 'msg.clan_upkeep.full' : 'msg.clan_upkeep.changed' };
  clan.upkeep[type] += amount;
  logBoth(player, clan, 'clan_upkeep_deposit', 'upkeep_deposit', { t: type, q: amount });
  return { stacks: takeSpare(player, type, amount) };
}

function withdrawUpkeep(clan, player, { type, quantity }) {
  const amount = TYPES.includes(type) ? Math.floor(Math.min(quantity, clan.upkeep[type])) : 0;
  if (!(amount >= 1)) return { refusal: 'msg.clan_upkeep.changed' };
  const stacks = addToBag(player, type, amount);
  if (!stacks) return { refusal: 'msg.bag_full' };
  clan.upkeep[type] -= amount;
  logBoth(player, clan, 'clan_upkeep_withdraw', 'upkeep_withdraw', { t: type, q: amount });
  return { stacks };
}

function countStones(world, clan, player) {
  if (clan.stones[clan.level] >= STONES_PER_LEVEL) {
    clan.level += 1;
    logAsMember(player, 'clan_level_up', { level: clan.level });
    clanChanged(world, clan);
  }
  tellLevel(world, clan);
}

function countStock(world, clan) {
  checkStock(world, clan);
  tellUpkeep(world, clan);
}

// The answer comes before the new state, which counts what was given.
const exchange = (notAllowed, count) => (op, change) => (world, player, request) => {
  const clan = clanOf(player);
  if (!clan?.zone || !mayGive(player)) return answer(player, op, { refusal: notAllowed });
  const outcome = change(clan, player, request);
  answer(player, op, outcome);
  if (!outcome.refusal) count(world, clan, player);
};
const forLevel = exchange('msg.clan_level.not_leader', countStones);
const forUpkeep = exchange('msg.clan_upkeep.not_leader', countStock);

export const answers = {
  // What its land needs is nobody else's business.
  clanLevelInfoRequest(world, player, { clanId }) {
    const clan = clanById(world, clanId);
    if (!clan) return;
    player.send('clan_level_state', describeLevel(clan));
    if (clan === clanOf(player)) player.send('clan_upkeep_state', describeUpkeep(clan));
  },

  clanLevelDepositRequest: forLevel('deposit', depositStone),
  clanLevelWithdrawRequest: forLevel('withdraw', withdrawStone),
  clanUpkeepDepositRequest: forUpkeep('upkeep_deposit', depositUpkeep),
  clanUpkeepWithdrawRequest: forUpkeep('upkeep_withdraw', withdrawUpkeep),
};

const refuseWith = (op) => (player) => answer(player, op, { refusal: 'msg.refused' });

export const refusals = {
  clanLevelDepositRequest: refuseWith('deposit'), clanLevelWithdrawRequest: refuseWith('withdraw'),
  clanUpkeepDepositRequest: refuseWith('upkeep_deposit'), clanUpkeepWithdrawRequest: refuseWith('upkeep_withdraw'),
};

export const controls = {
  // {username, stones?, level?, stock?, wearSeconds?}: what the player's clan has given for its level, and its stock of each
  // kind, such as { iron: 0 }; missing upkeep wears its buildings away so soon.
  clanLevel(world, { stones, level, stock, wearSeconds }, player) {
    const clan = clanOf(player);
    Object.assign(clan, { stones: stones ?? clan.stones, level: level ?? clan.level });
    Object.assign(clan.upkeep, stock);
    if (clan.zone) checkStock(world, clan);
    if (wearSeconds !== undefined) setDecay(world, clan, Date.now() + wearSeconds * 1000);
    tellLevel(world, clan);
    tellUpkeep(world, clan);
    clanChanged(world, clan);
  },
};
