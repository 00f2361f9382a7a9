// What each player has done and what befell him, newest first.
import crypto from 'node:crypto';

const LINES_AT_MOST = 50;

export const newRecord = () => ({ log: [] });

// Things as lines name them: a row of the bag, of which so many count, a mount or an outfit.
export function named(thing, quantity = 1) {
  if (thing.mount) return { k: 'mount', t: thing.mount.type, e: thing.evolved };
  if (thing.slots) return { k: 'outfit', t: thing.name };
  return { t: thing.itemType, e: thing.evolved, q: quantity };
}

export function write(store, record, type, args) {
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
