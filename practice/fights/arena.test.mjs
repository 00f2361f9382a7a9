import assert from 'node:assert/strict';
import { test } from 'node:test';
import { sequence } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { fight } from './fights.mjs';
import { newMount } from '../things/items.mjs';
import { request } from '../tests/testClient.mjs';
import { ask, base, control, enter } from '../tests/testServer.mjs';

const { id: ARENA, arena: layout } = [...data.maps.values()].find(({ arena }) => arena);

test('a fight lasts from 20 to 45 seconds, however strong the mounts are, and its blows add up', () => {
  const damage = (value) => Array.from({ length: 12 }, () => ({ key: 'Damage', value }));
  const weak = [{ key: 'Armor', value: 300 }];
  [[[], []], [damage(39), []], [damage(39), damage(39)], [weak, weak]].forEach((sides, seed) => {
    const entries = sides.map((ext_effect, side) => ({ id: `entry-${side}`, mount: newMount('', 'wolf', { ext_effect }) }));
    const course = fight(entries, 'east', layout, sequence(seed));
    assert.deepEqual(fight(entries, 'east', layout, sequence(seed)), course, 'the same seed, the same fight');

    const { ev, endMs, winner, ko, contactMs, a, b, pathA, pathB } = course;
    assert.ok(endMs >= 20_000 && endMs <= 45_000, `${endMs} ms`);
    assert.ok(Math.abs(pathB.at(-2) - pathA.at(-2) - 2.2) < 1e-9 && pathA.at(-1) === pathB.at(-1), 'side by side');
    const blows = Array.from({ length: ev.length / 8 }, (_, blow) => ev.slice(blow * 8, blow * 8 + 8));
    assert.ok(blows[0][0] >= contactMs + 0.85 * a.cycleMs);
    const health = [a.maxHp, b.maxHp];
    let last = 0;
    for (const [at, side, dealt, , reflected, stolen, ...after] of blows) {
      assert.ok(at >= last);
      last = at;
      const expected = [...health];
      expected[1 - side] = Math.max(health[1 - side] - dealt, 0);
      expected[side] = Math.max(Math.min(health[side] + stolen, [a, b][side].maxHp) - reflected, 0);
      expected.forEach((left, one) => assert.ok(Math.abs(left - after[one]) < 0.11, `${left} is ${after[one]}`));
      health.splice(0, 2, ...after);
    }
    assert.equal(ko, health.includes(0));
    assert.ok(health[winner] >= health[1 - winner]);
  });
});

const order = async (player, request, payload, result) => (
  { ok: (await ask(player, request, payload, result)).ok, mounts: (await player.hear('load_player_mount')).playerMounts });

test('a registered mount fights, earns points, and is free again in the next cycle', async () => {
  const traveller = await enter('anna');
  traveller.send('switchMapRequest', { mapId: ARENA });
  await traveller.hear('switch_map_result');
  const anna = await enter('anna');
  const { playerMounts: [{ id: playerMountId }] } = await anna.hear('load_player_mount');
  assert.equal((await order(anna, 'mb_register', { playerMountId }, 'mb_register_result')).ok, false, 'the arena is closed');
  assert.equal((await anna.hear('notify')).key, 'msg.refused');

  await control('arena', { username: 'anna', phase: 'register' });
  const { ok, mounts: [{ arenaEntryId }] } = await order(anna, 'mb_register', { playerMountId }, 'mb_register_result');
  assert.ok(ok && arenaEntryId);
  assert.deepEqual((({ mountId, status, ahead, cap }) => ({ mountId, status, ahead, cap }))(await anna.hear('mb_npc')),
    { mountId: playerMountId, status: 'waiting', ahead: 0, cap: 12 });
  anna.send('sell_item', { itemId: playerMountId, isMount: true, quantity: 1 });
  assert.equal((await anna.hear('sell_item_result')).message, 'item_in_use');
  anna.forget();
  anna.send('equip_mount', { equipMountId: playerMountId, unEquipMountId: '' });
  assert.equal((await anna.hear('load_player_mount')).playerMounts[0].isEquipped, false);

  anna.forget();
  await control('arena', { phase: 'live', entries: 9 });
  const { pits, home } = await anna.hear('mb_state', ({ pits: [west, east] }) => west.phase === 'fight' && east.phase === 'fight');
  const own = pits.map(({ a, b }) => [a, b]).flat().find(({ entryId }) => entryId === arenaEntryId);
  assert.deepEqual([own.owner, own.tenant], ['anna', home]);
  assert.ok(Math.abs(pits[0].startAt - Date.now() - 5000) < 1000);
  await anna.hear('mb_npc', ({ status }) => status === 'fighting');
  anna.send('mb_list_request');
  const { entries, upcoming } = await anna.hear('mb_list');
  assert.equal(entries.find(({ id }) => id === arenaEntryId).status, 'fighting');
  assert.equal(upcoming.length, 2, 'a pair for each pit, the others wait');

  anna.forget();
  await control('arena', { phase: 'off' });
  const { playerMounts: [{ arenaPoints, arenaWins }] } = await anna.hear('load_player_mount');
  assert.deepEqual([arenaPoints, arenaWins], [3, 1]);

  const claim = await order(anna, 'mb_claim_line', { playerMountId, key: 'Armor' }, 'mb_claim_result');
  assert.deepEqual([claim.ok, claim.mounts[0].arenaPoints, claim.mounts[0].ext_effect.at(-1).key], [true, 2, 'Armor']);
  const converted = await order(anna, 'mb_convert', { playerMountId, count: 0 }, 'mb_convert_result');
  assert.deepEqual([converted.ok, converted.mounts[0].arenaPoints, (await anna.hear('war_merit_updated')).newWarMerit], [true, 0, 10]);
  const withdrawn = await order(anna, 'mb_withdraw', undefined, 'mb_withdraw_result');
  assert.deepEqual([withdrawn.ok, withdrawn.mounts[0].arenaEntryId], [true, '']);
  anna.leave();
});

test('who takes the name of a deleted account reads of no fight of its mount', async () => {
  const zoe = await enter('zoe');
  const { playerMounts: [{ id: playerMountId }] } = await zoe.hear('load_player_mount');
  await control('arena', { username: 'zoe', phase: 'register' });
  await order(zoe, 'mb_register', { playerMountId }, 'mb_register_result');
  await control('arena', { phase: 'live' });
  await zoe.hear('mb_npc', ({ status }) => status === 'fighting');
  await request(base, 'DELETE', '/auth/account', { token: zoe.token, body: { confirmUsername: 'zoe' } });
  const other = await enter('zoe');
  await control('arena', { phase: 'off' });
  const { entries } = await ask(other, 'logs_request', { scope: 'player' }, 'logs_list');
  assert.deepEqual(entries, []);
  other.leave();
});
