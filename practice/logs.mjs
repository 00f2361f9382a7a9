// What each player has done and what befell him, newest first. Clans have done nothing yet.
import crypto from 'node:crypto';
import { samplesOfLines } from './samples/logs.mjs';

const LINES_AT_MOST = 50;

export const newRecord = () => ({ log: [] });

// Things as lines name them: a row of the bag, of which so many count, a mount or an outfit.
export function named(thing, quantity = 1) {
  if (thing.mount) return { k: 'mount', t: thing.mount.type, e: thing.evolved };
  if (thing.slots) return { k: 'outfit', t: thing.name };
  return { t: thing.itemType, e: thing.evolved, q: quantity };
}

// Writes a line, also for somebody who isn't here. What it tells depends on its kind, see samples/logs.mjs.
export function log({ store, players }, record, type, args = {}) {
  const entry = { id: crypto.randomUUID(), type, at: Date.now(), args };
  record.log = [entry, ...record.log ?? []].slice(0, LINES_AT_MOST);
  store.changed();
  players.get(record.username)?.send('log_new', { scope: 'player', entry });
}

export const answers = {
  logs_request: (world, player, { scope }) => player.send('logs_list', { scope, entries: scope === 'player' ? player.record.log : [] }),
};

export const controls = {
  // {username, of}: the player's log gets a line of each kind that logs of a "player" or of a "clan" know.
  logs(world, { of }, { record }) {
    for (const [type, args] of Object.entries(samplesOfLines[of])) log(world, record, type, args);
  },
};
