// How long bosses stay, and what those hear whom one got away from.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { step } from './bosses.mjs';
import { Monster } from './monsters.mjs';
import * as data from '../world/data.mjs';

test('a boss waits for those who struck him, and then they hear that he got away', () => {
  const heard = [];
  const hunter = (username) => ({
    username, isDead: true, record: { displayName: username, items: [] }, notify: (...words) => heard.push([username, ...words]),
  });
  const [ada, ben, eve] = ['ada', 'ben', 'eve'].map(hunter);
  const world = { players: new Map([ada, ben, eve].map((one) => [one.username, one])), on: () => [], tell() {} };
  const map = { monsters: new Map(), fallen: [] };
  const boss = new Monster(world, map, data.monsters.get('forest_lord'), { x: 0, y: 0, radius: 1 });
  map.monsters.set(boss.id, boss);
  boss.takeDamage(ada, 20, {});
  boss.takeDamage(ben, 300, {});
  const now = Date.now();
  step(world, map, now + 60_000);  // bosses are away at first, so he would be gone by now
  assert.deepEqual([map.monsters.size, heard], [1, []]);
  step(world, map, now + 125_000);
  const words = ['msg.boss_escaped.forest_lord', 'ben'];
  assert.deepEqual([map.monsters.size, heard], [0, [['ben', ...words], ['ada', ...words]]]);
});
