// Lays out a map from its row: what was placed by hand first, then the wild between it.
//
// The wild is made of sites a walk apart (groves, rock fields, clearings, ponds, camps, lairs), so that there are
// places to find and open ground between them. Where the woods are tells landscape.mjs. The same map always comes out
// the same.
import { between, oneOf, seeded, weighted } from './chance.mjs';
import { landscapeOf, layGround, laySlopes, regionAt } from './landscape.mjs';

const PATH_CELL = 2;         // one piece of path covers two by two units
const SITE_DISTANCE = 6.5;   // most of a screen's width from one place to the next
const IN_WOODS = 5;          // where groves grow together
const SITE_TRIES = 6000;
const CELL = 4;              // no two things need more room than this
const EDGE = 4;              // nothing stands this close to the map's edge
const PACK = { radius: 3, count: 4 };
const FIRST_STEPS = 45;      // from where everybody arrives
const LOOKS_LIKE = { tree: 'farmtile_wood', crag: 'farmtile', standing_stone: 'farmtile' };

// How much room things need; two may stand as near as their rooms together. What isn't named here is small.
const ROOM = {
  farmtile_wood: 0.95, farmtile: 0.85, farmtile_iron: 0.9, great_oak: 1.5, great_maple: 1.5, great_cherry: 1.5, tall_pine: 1.1, willow: 1.4, birch: 0.9, poplar: 0.7, tent: 1.2, bush: 0.6, berry_bush: 0.6,
  log: 0.8, stump: 0.5, standing_stone: 0.5, campfire: 0.8, pond: 1.8, pond_small: 1.2, well: 0.9, statue: 0.8, cart: 0.9, hay: 0.6,
  fountain: 1.6, windmill: 2, ruin: 2.2, dolmen: 2.6, old_tree: 2.6, beacon: 1.6, bones: 2.8, crag: 1.6, bank: 1, cliff: 1.1,
  house_hall: 1.8, house_smithy: 1.8, house_market: 1.6, house_stable: 2, house_shop: 1.5, house_clan: 1.6,
};
const SMALL = 0.3;
const roomOf = (name) => ROOM[name] ?? SMALL;

// What a site consists of: tiles (key and how many) and what grows among them; "tree" is that of the region. In the woods
// a place is so many times as often of this kind, and in the open.
const SITES = {
  forest: {
    often: [4, 0.15], radius: [3, 5.2], trees: 3, tiles: [['farmtile_wood', 9]],
    plants: { bush: 3, tall_grass: 5, grass_tuft: 6, mushrooms: 2, stump: 1, log: 0.7 }, density: 0.3,
  },
  rocks: {
    often: [0.4, 1], radius: [2.4, 4], tiles: [['farmtile', 6]],
    plants: { pebbles: 6, grass_tuft: 4, standing_stone: 0.5, bush: 1, crag: 0.6 }, density: 0.28,
  },
  iron: {
    often: [0.6, 1.3], radius: [2, 3.2], tiles: [['farmtile_iron', 3], ['farmtile', 2]],
    plants: { pebbles: 7, grass_tuft: 3, standing_stone: 0.6, crag: 0.8 }, density: 0.3,
  },
  clearing: {
    often: [0.8, 1.4], radius: [2.6, 4.2], trees: 1, tiles: [],
    plants: { flowers_white: 4, flowers_red: 3, flowers_blue: 3, grass_tuft: 4, tall_grass: 2, berry_bush: 0.7 }, density: 0.4,
  },
  pond: {
    often: [1, 1], radius: [3, 4], tiles: [['farmtile_wood', 2]], centre: ['pond', 'pond_small'],
    plants: { reeds: 7, tall_grass: 3, flowers_blue: 2, willow: 0.8, pebbles: 1 }, density: 0.4,
  },
  camp: {
    often: [1, 1], radius: [2.2, 3], tiles: [['farmtile_wood', 2]], centre: ['campfire'], ground: 'soil_0',
    plants: { log: 2, tent: 1, crate: 1, barrel: 1, grass_tuft: 6 }, density: 0.3,
  },
  lair: {
    often: [0.5, 0.7], radius: [3, 3.6], tiles: [['farmtile', 1]], ground: 'soil_1',
    plants: { grass_tuft: 5, tall_grass: 3, pebbles: 3, stump: 1, mushrooms: 1 }, density: 0.22,
  },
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

  constructor(row, ground, random) {
    this.row = row;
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

  // Newcomers try their blade on whatever looks like a tree or a rock. Round them it gives way.
  decorate(kind, x, y, radius) {
    const name = kind === 'tree' ? regionAt(this.row, x, y).tree : kind;
    const place = this.#findPlace(name, x, y, radius);
    if (!place) return;
    const { spawn } = this.row;
    if (kind in LOOKS_LIKE && Math.hypot(place.x - spawn.x, place.y - spawn.y) < FIRST_STEPS) this.tiles.push({ key: LOOKS_LIKE[kind], ...place });
    else this.decorations.push({ name, ...place });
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
  const planter = new Planter(row, ground, random);

  placeByHand(row, paths, planter);
  isWild = true;
  const lairs = row.wild ? growWild(row, paths, inVillage, planter) : [];
  return { tiles: planter.tiles, decorations: planter.decorations, packs: [...row.monsters, ...lairs] };
}

function growWild(row, paths, inVillage, planter) {
  const land = landscapeOf(row);
  const slopes = laySlopes(row, land, (x, y) => !paths.covers(x, y, 1.5) && !inVillage(x, y, 4) && planter.ground.isFree(x, y, row.slopes.kind));
  slopes.forEach(({ x, y }) => planter.ground.take(x, y, row.slopes.kind));
  const lairs = addSites(row, land, inVillage, planter);
  growBetween(row, land, paths, planter);
  planter.decorations.push(...slopes, ...layGround(row, land, (x, y) => inVillage(x, y, 2.5)));
  return lairs;
}

function placeByHand(row, paths, planter) {
  const placed = [...row.decorations, ...(row.regions ?? []).map(({ landmark, x, y }) => ({ id: landmark, x, y }))];
  placed.forEach(({ id, x, y }) => planter.ground.take(x, y, id));
  planter.decorations.push(...paths.pieces, ...placed.map(({ id, x, y }) => ({ name: id, x, y })));
  for (const { key, x, y, radius, count } of row.tiles) {
    planter.addTiles(key, count, x, y, radius);
    planter.addPlants(SITES[{ farmtile_wood: 'forest', farmtile: 'rocks', farmtile_iron: 'iron' }[key]], x, y, radius);
  }
}

// Fills the wild with sites and returns the packs that live in its lairs.
function addSites(row, land, inVillage, planter) {
  const { ground, random } = planter;
  const lairs = [];
  const sites = [...row.tiles, ...row.monsters].map(({ x, y }) => ({ x, y }));
  for (let tries = 0; tries < SITE_TRIES; tries++) {
    const [x, y] = [between(-ground.half, ground.half, random), between(-ground.half, ground.half, random)];
    const isWood = land.isWood(x, y);
    const distance = isWood ? IN_WOODS : SITE_DISTANCE;
    if (inVillage(x, y, 3) || sites.some((site) => Math.hypot(site.x - x, site.y - y) < distance)) continue;
    sites.push({ x, y });
    const kinds = Object.entries(row.wild).map(([name, often]) => [name, often * SITES[name].often[isWood ? 0 : 1]]);
    const kind = weighted(Object.fromEntries(kinds), random);
    const site = SITES[kind];
    const radius = between(...site.radius, random);
    if (site.ground) planter.decorations.push({ name: site.ground, x, y });
    if (site.centre) planter.decorate(oneOf(site.centre, random), x, y, 0);
    for (let left = site.trees ?? 0; left > 0; left--) planter.decorate('tree', x, y, radius);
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
function growBetween(row, land, paths, planter) {
  const { ground, random } = planter;
  for (const piece of paths.pieces) {
    const name = weighted({ flowers_white: 3, flowers_red: 2, flowers_blue: 2, grass_tuft: 6, pebbles: 1 }, random);
    planter.decorate(name, piece.x + oneOf([-1.5, 1.5], random), piece.y, 0.7);
  }
  const inOpen = { grass_tuft: 9, tall_grass: 3, pebbles: 1, flowers_white: 1.4, flowers_red: 0.7, flowers_blue: 0.7, bush: 0.5, tree: 0.12 };
  const inWood = { grass_tuft: 5, tall_grass: 5, mushrooms: 0.8, bush: 2, tree: 0.8, log: 0.3, stump: 0.4 };
  const inField = { tall_grass: 12, grass_tuft: 4, flowers_white: 0.6, flowers_red: 0.8 };
  for (let left = (row.size * row.size) / 6; left > 0; left--) {
    const [x, y] = [between(-ground.half, ground.half, random), between(-ground.half, ground.half, random)];
    planter.decorate(weighted(land.isWood(x, y) ? inWood : land.isField(x, y) ? inField : inOpen, random), x, y, 0);
  }
}
