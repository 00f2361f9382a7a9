// What a map's row promises is there, and people can reach it.
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import * as data from './data.mjs';
import { layOut } from './layout.mjs';

const maps = [...data.maps.values()].map((row) => ({ row, ...layOut(row) }));

test('all that is laid out has a look, and the same map comes out the same', () => {
  for (const { row, decorations, tiles } of maps) {
    const unknown = decorations.filter(({ name }) => !data.decorations.has(name));
    assert.deepEqual(unknown, [], row.id);
    assert.deepEqual(layOut(row).tiles, tiles, row.id);
  }
});

test('each region has its landmark once, and its own tree grows round it', () => {
  for (const { row, decorations } of maps) {
    for (const { x, y, landmark, tree } of row.regions ?? []) {
      assert.equal(decorations.filter(({ name }) => name === landmark).length, 1, `${row.id} ${landmark}`);
      const near = decorations.filter((other) => other.name === tree && Math.hypot(other.x - x, other.y - y) < 30);
      assert.ok(near.length > 2, `${row.id} has ${near.length} of ${tree}`);
    }
  }
});

// A house hides what stands behind its front.
test('nobody of a village stands inside a house', () => {
  for (const { row, decorations } of maps) {
    const houses = decorations.filter(({ name }) => name.startsWith('house_'));
    for (const { id, x, y } of row.npcs) {
      const around = houses.filter((house) => Math.abs(house.x - x) < 2 && y >= house.y && y < house.y + 4);
      assert.deepEqual(around, [], `${row.id} ${id}`);
    }
  }
});

// ---- nobody is stopped by anything: so what looks solid stands beside the ways

const STEP = 0.5;  // units that stay free on either side of who walks
const PIXELS = 32;
const { sprites } = JSON.parse(readFileSync(new URL('../../assets/sprites/sprites.json', import.meta.url)));

// The ground that a thing takes, in boxes: [left, right, bottom, top].
function groundOf({ name, key, x, y }) {
  const { stands = 'upright', sprite, shadow, sways } = data.decorations.get(name) ?? data.tiles.get(key);
  if (stands !== 'upright') return [];
  if (name === 'gate') return [-1.7, 1.7].map((tower) => [x + tower - 0.6, x + tower + 0.6, y, y + 0.6]);
  const half = (shadow || sprites[sprite][3]) / PIXELS / (sways ? 4 : 2);  // a tree's shadow is that of its crown
  return [shadow ? [x - half, x + half, y - half / 3, y + half / 3] : [x - half, x + half, y, y + half]];
}

const distance = ([left, right, bottom, top], [x, y]) => Math.hypot(Math.max(left - x, 0, x - right), Math.max(bottom - y, 0, y - top));

// Places along a straight way, close to one another, from its first to its last.
function along([from, to]) {
  const steps = Math.ceil(Math.hypot(to[0] - from[0], to[1] - from[1]) / 0.2);
  return Array.from({ length: steps + 1 }, (_, step) => [0, 1].map((axis) => from[axis] + ((to[axis] - from[axis]) * step) / steps));
}

// Where paths lead out of a village.
const gatesOf = ({ xMin, xMax, yMin, yMax }, paths) => paths.flat().filter(([x, y]) => {
  const inside = Math.min(x - xMin, xMax - x, y - yMin, yMax - y);
  return inside >= 0 && inside < 0.2;
});

test('between the place of arrival, the people and the gates, and along the paths, the ground is flat', () => {
  for (const { row, decorations, tiles } of maps) {
    const paths = row.paths.flatMap((corners) => corners.slice(1).map((to, number) => along([corners[number], to])));
    const [spawn, ...people] = [row.spawn, ...row.npcs].map(({ x, y }) => [x, y]);
    const straight = [
      ...row.safezones.flatMap((zone) => gatesOf(zone, paths)).map((gate) => along([spawn, gate])),
      ...[spawn, ...people].flatMap((from, number) => people.slice(number).map((to) => along([from, to]))),
    ];
    const inTheWay = [...decorations, ...tiles].filter((thing) => groundOf(thing).some((box) => {
      const isCrossedBy = (way) => way.some((place) => distance(box, place) < STEP);
      const isGoalOf = (path) => [path[0], path.at(-1)].some((end) => distance(box, end) === 0);  // it leads to this door
      return straight.some(isCrossedBy) || paths.some((path) => isCrossedBy(path) && !isGoalOf(path));
    }));
    assert.deepEqual(inTheWay, [], row.id);
  }
});
