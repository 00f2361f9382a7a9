// Lays out a map from its row: what was placed by hand first, then the wild between it.
//
// The wild is made of sites a walk apart (groves, rock fields, clearings, ponds, camps, lairs), so that there are
// places to find and open ground between them. The same map always comes out the same.
import { between, oneOf, seeded, weighted } from './chance.mjs';

const PATH_CELL = 2;         // one piece of path covers two by two units
const SITE_DISTANCE = 6.5;   // most of a screen's width from one place to the next
const SITE_TRIES = 6000;
const CELL = 4;              // no two things need more room than this
const EDGE = 4;              // nothing stands this close to the map's edge
const PACK = { radius: 3, count: 4 };

// How much room things need; two may stand as near as their rooms together. What isn't named here is small.
const ROOM = {
  farmtile_wood: 0.95, farmtile: 0.85, farmtile_iron: 0.9, great_oak: 1.5, tall_pine: 1.1, willow: 1.4, tent: 1.2, bush: 0.6, berry_bush: 0.6,
  log: 0.8, stump: 0.5, standing_stone: 0.5, campfire: 0.8, pond: 1.8, pond_small: 1.2, well: 0.9, statue: 0.8, cart: 0.9, hay: 0.6,
  house_hall: 1.8, house_smithy: 1.8, house_market: 1.6, house_stable: 2, house_shop: 1.5, house_clan: 1.6,
};
const SMALL = 0.3;
const roomOf = (name) => ROOM[name] ?? SMALL;

// What a site consists of: tiles (key and how many) and what grows among them.
const SITES = {
  forest: {
    radius: [3, 5.2], tiles: [['farmtile_wood', 9]],
    plants: { bush: 3, tall_grass: 5, grass_tuft: 6, mushrooms: 2, stump: 1, log: 0.7, great_oak: 0.8, tall_pine: 0.8 }, density: 0.3,
  },
  rocks: {
    radius: [2.4, 4], tiles: [['farmtile', 6]],
    plants: { pebbles: 6, grass_tuft: 4, standing_stone: 0.5, bush: 1 }, density: 0.28,
  },
  iron: {
    radius: [2, 3.2], tiles: [['farmtile_iron', 3], ['farmtile', 2]],
    plants: { pebbles: 7, grass_tuft: 3, standing_stone: 0.6 }, density: 0.3,
  },
  clearing: {
    radius: [2.6, 4.2], tiles: [],
    plants: { flowers_white: 4, flowers_red: 3, flowers_blue: 3, grass_tuft: 4, tall_grass: 2, berry_bush: 0.7 }, density: 0.4,
  },
  pond: {
    radius: [3, 4], tiles: [['farmtile_wood', 2]], centre: ['pond', 'pond_small'],
    plants: { reeds: 7, tall_grass: 3, flowers_blue: 2, willow: 0.8, pebbles: 1 }, density: 0.4,
  },
  camp: {
    radius: [2.2, 3], tiles: [['farmtile_wood', 2]], centre: ['campfire'],
    plants: { log: 2, tent: 1, crate: 1, barrel: 1, grass_tuft: 6 }, density: 0.3,
  },
  lair: { radius: [3, 3.6], tiles: [['farmtile', 1]], plants: { grass_tuft: 5, tall_grass: 3, pebbles: 3, stump: 1, mushrooms: 1 }, density: 0.22 },
};

// Everything that has been placed, in a grid that finds neighbours quickly.
class Ground {
  #cells = new Map();

  constructor(half, closed) {
    this.half = half - EDGE;
    this.closed = closed;  // (x, y) → whether nothing may stand there
  }

  #cell(x, y) {
    return Math.floor(x / CELL) * 1000 + Math.floor(y / CELL);
  }

  isFree(x, y, name) {
    if (Math.abs(x) > this.half || Math.abs(y) > this.half || this.closed(x, y)) return false;
    const room = roomOf(name);
    for (const right of [-CELL, 0, CELL]) {
      for (const up of [-CELL, 0, CELL]) {
        const others = this.#cells.get(this.#cell(x + right, y + up)) ?? [];
        if (others.some((other) => (other.x - x) ** 2 + (other.y - y) ** 2 < (room + other.room) ** 2)) return false;
      }
    }
    return true;
  }

  take(x, y, name) {
    const cell = this.#cell(x, y);
    if (!this.#cells.has(cell)) this.#cells.set(cell, []);
    this.#cells.get(cell).push({ x, y, room: roomOf(name) });
  }
}

// Paths run along a grid; each cell's piece is named after the sides that go on: "path_ns", "path_nes" …
function layPaths(lines) {
  const cells = new Map();
  const keyOf = (column, row) => column * 1000 + row;
  const has = (column, row) => cells.has(keyOf(column, row));
  for (const line of lines) {
    for (let point = 1; point < line.length; point++) {
      const [from, to] = [line[point - 1], line[point]].map(([x, y]) => [Math.round(x / PATH_CELL), Math.round(y / PATH_CELL)]);
      const length = Math.max(Math.abs(to[0] - from[0]), Math.abs(to[1] - from[1]));
      for (let step = 0; step <= length; step++) {
        const [column, row] = [0, 1].map((axis) => Math.round(from[axis] + ((to[axis] - from[axis]) * step) / length));
        cells.set(keyOf(column, row), { column, row });
      }
    }
  }
  const pieces = [...cells.values()].map(({ column, row }) => {
    const sides = [['n', 0, 1], ['e', 1, 0], ['s', 0, -1], ['w', -1, 0]]
      .filter(([, right, up]) => has(column + right, row + up)).map(([side]) => side).join('');
    return { name: `path_${sides}`, x: column * PATH_CELL, y: row * PATH_CELL };
  });
  const at = (x, y) => has(Math.round(x / PATH_CELL), Math.round(y / PATH_CELL));
  const covers = (x, y, margin) => at(x - margin, y) || at(x + margin, y) || at(x, y - margin) || at(x, y + margin);
  return { pieces, covers };
}

// Puts things where there is room for them.
class Planter {
  tiles = [];
  decorations = [];

  constructor(ground, random) {
    this.ground = ground;
    this.random = random;
  }

  // Somewhere in a flat circle; null when that place is taken.
  #findPlace(name, x, y, radius) {
    const angle = this.random() * 2 * Math.PI;
    const away = radius * Math.sqrt(this.random());
    const place = { x: x + Math.cos(angle) * away, y: y + Math.sin(angle) * away * 0.8 };
    if (!this.ground.isFree(place.x, place.y, name)) return null;
    this.ground.take(place.x, place.y, name);
    return place;
  }

  decorate(name, x, y, radius) {
    const place = this.#findPlace(name, x, y, radius);
    if (place) this.decorations.push({ name, ...place });
  }

  addTiles(key, count, x, y, radius) {
    for (let left = count, tries = count * 12; left > 0 && tries > 0; tries--) {
      const place = this.#findPlace(key, x, y, radius);
      if (!place) continue;
      this.tiles.push({ key, ...place });
      left--;
    }
  }

  addPlants({ plants, density }, x, y, radius) {
    for (let left = Math.round(Math.PI * radius * radius * density); left > 0; left--) {
      this.decorate(weighted(plants, this.random), x, y, radius * 1.25);
    }
  }
}

export function layOut(row) {
  const random = seeded(row.id);
  const paths = layPaths(row.paths);
  const inVillage = (x, y, margin) => row.safezones.some((zone) => x > zone.xMin - margin && x < zone.xMax + margin
    && y > zone.yMin - margin && y < zone.yMax + margin);
  let isWild = false;  // what was placed by hand may stand in a village, the wild keeps out
  const ground = new Ground(row.size / 2, (x, y) => paths.covers(x, y, 0.35) || (isWild && inVillage(x, y, 0.5)));
  const planter = new Planter(ground, random);

  placeByHand(row, paths, planter);
  isWild = true;
  const lairs = row.wild ? addSites(row, inVillage, planter) : [];
  if (row.wild) growBetween(row, paths, planter);
  return { tiles: planter.tiles, decorations: planter.decorations, packs: [...row.monsters, ...lairs] };
}

function placeByHand(row, paths, planter) {
  row.decorations.forEach(({ id, x, y }) => planter.ground.take(x, y, id));
  planter.decorations.push(...paths.pieces, ...row.decorations.map(({ id, x, y }) => ({ name: id, x, y })));
  for (const { key, x, y, radius, count } of row.tiles) {
    planter.addTiles(key, count, x, y, radius);
    planter.addPlants(SITES[{ farmtile_wood: 'forest', farmtile: 'rocks', farmtile_iron: 'iron' }[key]], x, y, radius);
  }
}

// Fills the wild with sites and returns the packs that live in its lairs.
function addSites(row, inVillage, planter) {
  const { ground, random } = planter;
  const lairs = [];
  const sites = [...row.tiles, ...row.monsters].map(({ x, y }) => ({ x, y }));
  for (let tries = 0; tries < SITE_TRIES; tries++) {
    const [x, y] = [between(-ground.half, ground.half, random), between(-ground.half, ground.half, random)];
    if (inVillage(x, y, 3) || sites.some((site) => Math.hypot(site.x - x, site.y - y) < SITE_DISTANCE)) continue;
    sites.push({ x, y });
    const kind = weighted(row.wild, random);
    const site = SITES[kind];
    const radius = between(...site.radius, random);
    if (site.centre) planter.decorate(oneOf(site.centre, random), x, y, 0);
    for (const [key, count] of site.tiles) planter.addTiles(key, Math.round(count * between(0.7, 1.3, random)), x, y, radius);
    planter.addPlants(site, x, y, radius);
    if (kind !== 'lair') continue;
    // The farther from where everyone begins, the fiercer.
    const away = Math.hypot(x - row.spawn.x, y - row.spawn.y) + between(-8, 8, random);
    lairs.push({ id: row.lairs.find(([, reach]) => away < reach)?.[0] ?? row.lairs.at(-1)[0], x, y, ...PACK });
  }
  return lairs;
}

// Flowers and grass follow the paths, and a little grows everywhere else.
function growBetween(row, paths, planter) {
  const { ground, random } = planter;
  for (const piece of paths.pieces) {
    const name = weighted({ flowers_white: 3, flowers_red: 2, flowers_blue: 2, grass_tuft: 6, pebbles: 1 }, random);
    planter.decorate(name, piece.x + oneOf([-1.5, 1.5], random), piece.y, 0.7);
  }
  const everywhere = {
    grass_tuft: 9, tall_grass: 3, pebbles: 1, flowers_white: 1, flowers_red: 0.5, flowers_blue: 0.5,
    bush: 0.9, great_oak: 0.12, tall_pine: 0.15, log: 0.1, stump: 0.15,
  };
  for (let left = (row.size * row.size) / 6; left > 0; left--) {
    const name = weighted(everywhere, random);
    planter.decorate(name, between(-ground.half, ground.half, random), between(-ground.half, ground.half, random), 0);
  }
}
