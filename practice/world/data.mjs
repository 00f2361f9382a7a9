// The rows that the client draws and this server plays: both read the same files.
import fs from 'node:fs';

const folder = new URL('../../assets/data/', import.meta.url);

const read = (name) => JSON.parse(fs.readFileSync(new URL(`${name}.json`, folder), 'utf8'));

function rows(name, key) {
  const list = read(name);
  return new Map(list.map((row) => [typeof key === 'function' ? key(row) : row[key], row]));
}

export const maps = rows('maps', 'id');
export const monsters = rows('monsters', 'id');
export const tiles = rows('tiles', 'key');
export const decorations = rows('decorations', 'id');
export const items = rows('items', 'type');
export const mounts = rows('mounts', (row) => `${row.type}/${row.tier}`);
export const clanBuildings = rows('clanBuildings', 'type');
export const clanPets = rows('clanPets', 'type');
export const trades = rows('trades', 'tradeId');
export const prices = read('prices');

// "forest_lord" → "Forest Lord", where the protocol wants a name to show.
export function titleOf(id) {
  return id.split('_').map((word) => word[0].toUpperCase() + word.slice(1)).join(' ');
}
