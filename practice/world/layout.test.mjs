// What a map's row promises is there, and people can reach it.
import assert from 'node:assert/strict';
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
