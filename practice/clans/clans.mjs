// Clans: founded, joined, led and left. What else a clan has, such as land, other parts keep in its record.
import crypto from 'node:crypto';
import { ask, gather } from '../world/answers.mjs';
import { avatarOf } from '../things/equipment.mjs';
import { isProtected } from '../fights/combat.mjs';
import { write } from '../world/logs.mjs';
import { dbIdOf } from '../world/player.mjs';

const PRICE = 100;        // green diamonds
const SLOTS = 20;
const LOCK_SECONDS = 30;  // whoever left a clan waits so long for the next
const NAME = /^[!-~]{3,20}$/;
export const RANKS = ['leader', 'deputy', 'war_chief', 'member'];

export const allClans = ({ store }) => Object.values(store.shared.clans ?? {});
const memberOf = (clan, username) => clan?.members.find((member) => member.username === username);

export const clanById = ({ store }, id) => store.shared.clans?.[id];
export const clanWith = (world, username) => allClans(world).find((clan) => memberOf(clan, username));
export const clanOf = ({ world, username }) => clanWith(world, username);
export const rankOf = (player) => memberOf(clanOf(player), player.username)?.rank ?? '';

// `merit` is what it has earned beside its members.
const fresh = (id, name) => ({ id, name, description: '', members: [], log: [], merit: 0, ...gather('newClan') });

// Clans that were founded before a part of the game was get a fresh start in that.
export function reopenClans(world) {
  for (const clan of allClans(world)) Object.assign(clan, { ...fresh(clan.id, clan.name), ...clan });
}

const named = (world, name) => allClans(world).find((clan) => clan.name.toLowerCase() === name.toLowerCase());

// The clan of that name. If there is none, it begins now, without members.
export function clanNamed(world, name) {
  const known = named(world, name);
  if (known) return known;
  const clan = fresh(crypto.randomUUID(), name);
  (world.store.shared.clans ??= {})[clan.id] = clan;
  world.store.changed();
  return clan;
}

// ---- what is told

export function tellClan(world, clan, type, message) {
  for (const { username } of clan.members) world.players.get(username)?.send(type, message);
}

export function logOfClan(world, clan, type, args = {}) {
  const entry = write(world.store, clan, type, args);
  tellClan(world, clan, 'log_new', { scope: 'clan', entry });
}

// What a member has done, in his clan's log and under his name.
export const logAsMember = (player, type, args = {}) => (
  logOfClan(player.world, clanOf(player), type, { actor: player.record.displayName, ...args }));

function describe(world, clan) {
  const people = world.everybody.filter(({ username }) => memberOf(clan, username));
  const leader = people.find(({ username }) => memberOf(clan, username).rank === 'leader');
  const members = people.map((record) => {
    const { username, displayName, level, warMerit } = record;
    const { rank, joinedAt } = memberOf(clan, username);
    return {
      id: `${clan.id}:${username}`, playerId: dbIdOf(username), username, displayName, rank, contributionPoints: warMerit, level,
      joinedAt: new Date(joinedAt).toISOString(), isOnline: world.players.has(username), avatar: avatarOf(record),
    };
  });
  members.sort((one, other) => RANKS.indexOf(one.rank) - RANKS.indexOf(other.rank));
  return {
    members,
    clan: {
      id: clan.id, name: clan.name, description: clan.description, leaderId: leader ? dbIdOf(leader.username) : '', leaderName: leader?.displayName ?? '',
      clanWarMerit: people.reduce((sum, { warMerit }) => sum + warMerit, clan.merit), budget: 0, maxSlots: SLOTS, memberCount: members.length, storageSlots: 0,
      ...gather('clanInfo', world, clan),
    },
  };
}

function sendClan(player) {
  const clan = clanOf(player);
  player.send('clan_info', clan ? { hasClan: true, ...describe(player.world, clan), myRank: rankOf(player) } : { hasClan: false });
}

// Call after every change that members see: their clients don't ask.
export function clanChanged(world, clan) {
  world.store.changed();
  for (const { username } of clan.members) {
    const player = world.players.get(username);
    if (player) sendClan(player);
  }
}

// To the others around, whose own clients draw the clan's name.
function showClan(world, username) {
  const player = world.players.get(username);
  if (player) world.tell(player.map, 'remote_player_clan_update', { username, clanName: clanOf(player)?.name ?? '' }, player);
}

const tellStatus = (player, isOnline) => {
  const clan = clanOf(player);
  if (clan) tellClan(player.world, clan, 'clan_member_status_changed', { username: player.username, isOnline });
};

const sendInvitation = (player, clan, { username, record }) => player.send('clan_invite_received', {
  inviterUsername: username, inviterDisplayName: record.displayName, clanName: clan.name, clanId: clan.id,
});

// What he said to an invitation may have been lost with the line.
function inviteAgain(player) {
  const { world, record } = player;
  for (const [clanId, username] of Object.entries(record.clanInvitations)) {
    const [clan, inviter] = [clanById(world, clanId), world.players.get(username)];
    if (clan && inviter && !clanOf(player)) sendInvitation(player, clan, inviter);
  }
}

function arrive(player) {
  sendClan(player);
  inviteAgain(player);
  tellStatus(player, true);
}

export const replay = [{ progress: 0.6, step: 'clan', tell: arrive }];
export const left = (player) => tellStatus(player, false);

export function figure(player) {
  const clan = clanOf(player);
  return { clanId: clan?.id ?? '', clanName: clan?.name ?? '', clanRank: rankOf(player) };
}

// Whom his blade would hurt, once he is outside of the village.
export function foes(player) {
  const { map, world } = player;
  if (!map.rules.pvpEnabled || player.isShielded) return [];
  const clan = clanOf(player);
  return world.on(map).filter((other) => other !== player && !other.isDead && !isProtected(other) && !memberOf(clan, other.username));
}

// ---- who belongs to it

export const newRecord = () => ({ clanLockedUntil: 0, clanInvitations: {} });  // by whom, under the clan's id

const lock = (record) => { record.clanLockedUntil = Date.now() + LOCK_SECONDS * 1000; };

function crown(clan, member) {
  for (const other of clan.members.filter(({ rank }) => rank === 'leader')) other.rank = 'deputy';
  member.rank = 'leader';
}

// The first one leads.
export function join(world, clan, username, rank = 'member') {
  const member = { username, rank: 'member', joinedAt: Date.now() };
  clan.members.push(member);
  if (clan.members.length === 1 || rank === 'leader') crown(clan, member);
  else member.rank = rank;
  showClan(world, username);
  clanChanged(world, clan);
}

function dissolve(world, clan) {
  ask('dissolved', world, clan);
  delete world.store.shared.clans[clan.id];
  world.store.changed();
  for (const { username } of clan.members) showClan(world, username);
}

// If it was the leader, the highest of the others leads on. The last one closes the door.
function part(world, clan, username) {
  clan.members = clan.members.filter((member) => member.username !== username);
  showClan(world, username);
  if (clan.members.length === 0) return dissolve(world, clan);
  const [heir] = [...clan.members].sort((one, other) => RANKS.indexOf(one.rank) - RANKS.indexOf(other.rank));
  crown(clan, heir);
  clanChanged(world, clan);
}

// An account is gone for good.
export function removed(world, username) {
  const clan = clanWith(world, username);
  if (clan) part(world, clan, username);
}

function whyNotJoin(clan, player) {
  if (clanOf(player)) return 'clan_has_one';
  if (clan.members.length >= SLOTS) return 'clan_full';
  return player.record.clanLockedUntil > Date.now() ? 'clan_join_locked' : null;
}

function whyNotInvite(player, target) {
  const clan = clanOf(player);
  if (!clan || rankOf(player) === 'member') return 'clan_rank_too_low';
  return target ? whyNotJoin(clan, target) : 'clan_player_gone';
}

const tellExpelled = (player, clan, message) => player?.send('clan_kicked', { clanName: clan.name, message });

const namesOf = (player, target) => ({ actor: player.record.displayName, target: target.displayName });

// What a member does to another one. `mayDo` compares their ranks.
const deed = (action, mayDo, change) => (world, player, { targetPlayerId, newRank }) => {
  const clan = clanOf(player);
  const target = clan?.members.find(({ username }) => dbIdOf(username) === targetPlayerId && username !== player.username);
  const answer = (success, message) => player.send('clan_member_action_result', { success, action, message, targetUsername: target?.username ?? '' });
  if (!target) return answer(false, 'clan_player_gone');
  if (!mayDo(rankOf(player), target.rank, newRank)) return answer(false, 'clan_rank_too_low');
  const names = namesOf(player, world.everybody.find(({ username }) => username === target.username));
  change({ world, clan, target, names, newRank });
  answer(true, '');
  clanChanged(world, clan);
};

export const answers = {
  logs_request(world, player, { scope }) {
    const entries = scope === 'player' ? player.record.log : clanOf(player)?.log ?? [];
    player.send('logs_list', { scope, entries });
  },

  getPlayerClan: (world, player) => sendClan(player),

  createClan(world, player, { name }) {
    const refuse = (message) => player.send('clan_result', { success: false, action: 'create', message });
    if (clanOf(player)) return refuse('clan_has_one');
    if (typeof name !== 'string' || !NAME.test(name)) return refuse('clan_name_invalid');
    if (named(world, name)) return refuse('clan_name_taken');
    if (player.record.green_diamond < PRICE) return refuse('not_enough_green_diamond');
    player.record.green_diamond -= PRICE;
    const clan = clanNamed(world, name);
    logOfClan(world, clan, 'clan_create', { actor: player.record.displayName });
    join(world, clan, player.username);
    player.send('clan_result', {
      success: true, action: 'create', message: '', clan: describe(world, clan).clan, newGreenDiamond: player.record.green_diamond,
    });
  },

  clanJoinLockQuery(world, player, { username }) {
    const record = world.players.get(username)?.record;
    if (record?.clanLockedUntil === null) lock(record);  // a bot that is locked from when somebody first looks at it
    player.send('clan_join_lock_state', { username, lockedUntil: record?.clanLockedUntil ?? 0 });
  },

  clanInviteRequest(world, player, { targetUsername }) {
    const target = world.players.get(targetUsername);
    const reason = whyNotInvite(player, target);
    if (reason) player.notify(`msg.${reason}`);
    player.send('clan_invite_result', { success: !reason, message: reason ?? '' });
    if (reason) return;
    const clan = clanOf(player);
    target.record.clanInvitations[clan.id] = player.username;
    logOfClan(world, clan, 'member_invite', namesOf(player, target.record));
    sendInvitation(target, clan, player);
    target.wasInvited?.(clan.id);
  },

  clanInviteRespond(world, player, { clanId, accepted }) {
    const clan = clanById(world, clanId);
    const { clanInvitations } = player.record;
    const isInvited = Object.hasOwn(clanInvitations, clanId);
    const inviter = world.players.get(clanInvitations[clanId]);
    delete clanInvitations[clanId];
    const answer = (to, success, message) => to?.send('clan_invite_respond_result', { success, message, targetUsername: player.username });
    if (!accepted) return answer(inviter, false, 'clan_invite_declined');
    const reason = clan && isInvited ? whyNotJoin(clan, player) : 'clan_invite_gone';
    if (reason) return answer(player, false, reason);
    logOfClan(world, clan, 'member_join', { actor: player.record.displayName });
    join(world, clan, player.username);
    answer(player, true, '');
    player.notify('msg.clan_joined', clan.name);
    answer(inviter, true, 'clan_invite_accepted');
  },

  clanSetRank: deed('set_rank', (own, other, rank) => own === 'leader' && RANKS.indexOf(rank) > 0, ({ world, clan, target, names, newRank }) => {
    const up = RANKS.indexOf(newRank) < RANKS.indexOf(target.rank);
    target.rank = newRank;
    logOfClan(world, clan, 'rank_change', { ...names, rank: newRank, up });
  }),

  clanTransferLeaderRequest: deed('transfer_leader', (own) => own === 'leader', ({ world, clan, target, names }) => {
    crown(clan, target);
    logOfClan(world, clan, 'leader_transfer', names);
    world.players.get(target.username)?.send('clan_member_action_result', {
      success: true, action: 'transfer_leader_received', message: 'clan_leader_received', targetUsername: target.username,
    });
  }),

  clanKickMember: deed('kick', (own, other) => own === 'leader' || (own === 'deputy' && RANKS.indexOf(other) > 1), ({ world, clan, target, names }) => {
    logOfClan(world, clan, 'member_kick', names);
    part(world, clan, target.username);
    tellExpelled(world.players.get(target.username), clan, 'clan_kicked');
  }),

  clanLeaveRequest(world, player) {
    const clan = clanOf(player);
    const answer = (success, message) => player.send('clan_member_action_result', { success, action: 'leave', message, targetUsername: player.username });
    if (!clan) return answer(false, 'clan_none');
    if (rankOf(player) === 'leader') return answer(false, 'clan_leader_stays');
    part(world, clan, player.username);
    lock(player.record);
    logOfClan(world, clan, 'member_leave', { actor: player.record.displayName });
    answer(true, '');
    sendClan(player);
  },

  clanDisbandRequest(world, player) {
    const clan = clanOf(player);
    const answer = (success, message) => player.send('clan_member_action_result', { success, action: 'disband', message, targetUsername: player.username });
    if (rankOf(player) !== 'leader') return answer(false, 'clan_rank_too_low');
    dissolve(world, clan);
    answer(true, '');
    sendClan(player);
    for (const { username } of clan.members) {
      if (username !== player.username) tellExpelled(world.players.get(username), clan, 'clan_disbanded');
    }
  },
};

export const refusals = {
  createClan: (player) => player.send('clan_result', { success: false, action: 'create', message: 'refused' }),
  clanInviteRequest: (player) => player.send('clan_invite_result', { success: false, message: 'refused' }),
};

export const controls = {
  // {username, name?, rank?, land?}: the player belongs to the clan of this name from now on. Whoever comes first leads it.
  giveClan(world, { name = 'Rangers', rank, ...wishes }, player) {
    const earlier = clanOf(player);
    if (earlier) part(world, earlier, player.username);
    const clan = clanNamed(world, name);
    join(world, clan, player.username, rank);
    ask('clanGiven', world, clan, wishes);
  },
};
