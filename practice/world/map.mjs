// One map: its tiles and decorations in chunks, what lives on it, and who stands on it.
import { between } from './chance.mjs';
import * as data from './data.mjs';
import { layOut } from './layout.mjs';

const CHUNK = 12;       // a chunk's side; the client sees less than ten units far
const KEPT_CHUNKS = 2;  // chunks this far away are still kept, so that a walk along a border sends nothing

const chunkOf = (x, y) => `${Math.floor(x / CHUNK)}:${Math.floor(y / CHUNK)}`;
const areNear = (key, otherKey, distance) => {
  const [[column, row], [otherColumn, otherRow]] = [key, otherKey].map((one) => one.split(':').map(Number));
  return Math.abs(otherColumn - column) <= distance && Math.abs(otherRow - row) <= distance;
};
const round = (value) => Math.round(value * 100) / 100;

// The pits fill an ellipse in the middle of the arena, across which a bridge leads.
function besidePits({ walkRadius, pitBlockRx, pitBlockRy, bridgeWalkHalf }, { x, y }) {
  const away = Math.hypot(x, y);
  if (away > walkRadius) return { x: (x * walkRadius) / away, y: (y * walkRadius) / away };
  const intoPits = Math.hypot(x / pitBlockRx, y / pitBlockRy);
  if (intoPits >= 1 || Math.abs(x) <= bridgeWalkHalf) return { x, y };
  const rim = { x: x / intoPits, y: y / intoPits };
  const bridge = { x: Math.sign(x) * bridgeWalkHalf, y };
  return Math.abs(x - bridge.x) < Math.hypot(x - rim.x, y - rim.y) ? bridge : rim;
}

export class GameMap {
  tiles = new Map();     // id → tile
  chunks = new Map();    // chunk key → { tiles, decorations }, each a map of objects by id as the client gets them
  monsters = new Map();  // instance id → Monster
  pets = new Map();      // id → Pet, of clans and wild ones
  loot = new Map();      // id → pile on the ground
  corpses = [];          // where a fallen invasion boss still marks its zone
  broken = new Set();    // tiles that wait to grow back
  fallen = [];           // monsters that will come back: what, where and when
  covered = [];          // what lies under the land of clans
  moves = [];            // steps of players that have not gone out to the others yet
  rests = true;          // as long as nobody real stands there

  constructor(row) {
    this.id = row.id;
    this.row = row;
    this.size = row.size;
    this.mode = row.mode;
    this.spawn = row.spawn;
    this.safezones = row.safezones;
    this.rules = {
      pvpEnabled: row.pvp, lootMode: row.lootMode,
      allowShield: row.allowShield, allowCatch: row.allowCatch, clanBuild: row.clanBuild,
    };
    this.#place(layOut(row));
  }

  #place({ tiles, decorations, packs }) {
    this.packs = packs;
    const put = (kind, object) => {
      const key = chunkOf(object.x, object.y);
      if (!this.chunks.has(key)) this.chunks.set(key, { tiles: {}, decorations: {} });
      this.chunks.get(key)[kind][object.id] = object;
      return key;
    };
    tiles.forEach(({ key, x, y }, number) => {
      const { health, respawnSeconds } = data.tiles.get(key);
      const object = {
        id: `${this.id}_tile_${number}`, mapId: this.id, name: key, type: key, x: round(x), y: round(y),
        health, respawnTime: respawnSeconds, maxhealth: health,
      };
      this.tiles.set(object.id, { object, chunk: put('tiles', object), respawnAt: 0 });
    });
    decorations.forEach(({ name, x, y }, number) => put('decorations', {
      id: `${this.id}_decor_${number}`, mapId: this.id, name, type: 'decoration', x: round(x), y: round(y),
    }));
  }

  // Where somebody arrives: nobody wants to stand inside somebody else.
  arrival() {
    return { x: this.spawn.x + between(-1.6, 1.6), y: this.spawn.y + between(-0.8, 0.8) };
  }

  // Newcomers stand before the first of the townsfolk, who greets them with what to do.
  firstArrival() {
    const [host = this.spawn] = this.row.npcs;
    return { x: host.x + between(1, 1.6), y: host.y + between(0.3, 0.8) };
  }

  // Where a figure comes to stand that wants to be there: one unit inside the edge and out of the arena's pits, as the
  // client keeps it.
  clamp({ x, y }) {
    const edge = this.size / 2 - 1;
    const inside = { x: Math.min(Math.max(x, -edge), edge), y: Math.min(Math.max(y, -edge), edge) };
    return this.row.arena ? besidePits(this.row.arena, inside) : inside;
  }

  // Takes the tiles and decorations off these places, and returns their ids.
  cover(covers) {
    const taken = [...this.chunks].flatMap(([chunk, content]) => Object.entries(content).flatMap(([kind, objects]) => (
      Object.values(objects).filter(covers).map((object) => ({ chunk, kind, object, tile: this.tiles.get(object.id) })))));
    for (const { chunk, kind, object: { id }, tile } of taken) {
      delete this.chunks.get(chunk)[kind][id];
      this.tiles.delete(id);
      this.broken.delete(tile);
    }
    this.covered.push(...taken);
    return taken.map(({ object }) => object.id);
  }

  // Puts them back, grown anew, and returns the keys of the chunks.
  uncover(isFree) {
    const returned = this.covered.filter(({ object }) => isFree(object));
    this.covered = this.covered.filter(({ object }) => !isFree(object));
    for (const { chunk, kind, object, tile } of returned) {
      this.chunks.get(chunk)[kind][object.id] = object;
      if (!tile) continue;
      object.health = object.maxhealth;
      this.tiles.set(object.id, tile);
    }
    return new Set(returned.map(({ chunk }) => chunk));
  }

  safezoneAt(x, y) {
    return this.safezones.find((zone) => x >= zone.xMin && x <= zone.xMax && y >= zone.yMin && y <= zone.yMax);
  }

  // Sends the chunks that came into a player's reach and names those that left it.
  stream(player) {
    if (!player.client) return;
    const here = chunkOf(player.x, player.y);
    const unloadChunks = [...player.chunks].filter((key) => !areNear(key, here, KEPT_CHUNKS));
    const fresh = [...this.chunks.keys()].filter((key) => !player.chunks.has(key) && areNear(key, here, 1));
    if (fresh.length === 0 && unloadChunks.length === 0) return;
    unloadChunks.forEach((key) => player.chunks.delete(key));
    fresh.forEach((key) => player.chunks.add(key));
    player.send('chunkData', { mapId: this.id, chunks: this.#content(fresh, 'tiles'), unloadChunks });
    player.send('staticChunkData', { mapId: this.id, chunks: this.#content(fresh, 'decorations'), unloadChunks });
  }

  #content(keys, kind) {
    return Object.fromEntries(keys.map((key) => [key, this.chunks.get(key)[kind]]));
  }

  // What stands there, for somebody who sees it from another map.
  around({ x, y }) {
    const keys = [...this.chunks.keys()].filter((key) => areNear(key, chunkOf(x, y), 1));
    return { farm: this.#content(keys, 'tiles'), stat: this.#content(keys, 'decorations') };
  }
}
