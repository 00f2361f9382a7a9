// What each player has done and what befell him, newest first, and the same of each clan.
import crypto from 'node:crypto';
import { clanOf, tellClan } from './clans.mjs';
import { samplesOfLines } from './samples/logs.mjs';

const LINES_AT_MOST = 50;

export const newRecord = () => ({ log: [] });
export const newClan = () => ({ log: [] });

// Things as lines name them: a row of the bag, of which so many count, a mount or an outfit.
export function named(thing, quantity = 1) {
  if (thing.mount) return { k: 'mount', t: thing.mount.type, e: thing.evolved };
  if (thing.slots) return { k: 'outfit', t: thing.name };
  return { t: thing.itemType, e: thing.evolved, q: quantity };
}

function write(store, record, type, args) {
  const entry = { id: crypto.randomUUID(), type, at: Date.now(), args };
  record.log = [entry, ...record.log ?? []].slice(0, LINES_AT_MOST);
  store.changed();
  return entry;
}

// Writes a line, also for somebody who isn't here. What it tells depends on its kind, see samples/logs.mjs.
export function log({ store, players }, record, type, args = {}) {
  const entry = write(store, record, type, args);
  players.get(record.username)?.send('log_new', { scope: 'player', entry });
}

export function logOfClan(world, clan, type, args = {}) {
  const entry = write(world.store, clan, type, args);
  tellClan(world, clan, 'log_new', { scope: 'clan', entry });
}

// What a member has done, in his clan's log and under his name.
export const logAsMember = (player, type, args = {}) => (
  logOfClan(player.world, clanOf(player), type, { actor: player.record.displayName, ...args }));

export const answers = {
  logs_request(world, player, { scope }) {
    const entries = scope === 'player' ? player.record.log : clanOf(player)?.log ?? [];
    player.send('logs_list', { scope, entries });
  },
};

export const controls = {
  // {username, of}: the player's log gets a line of each kind that logs of a "player" or of a "clan" know.
  logs(world, { of }, { record }) {
    for (const [type, args] of Object.entries(samplesOfLines[of])) log(world, record, type, args);
  },
};
