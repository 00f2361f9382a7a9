// What players strike, and what strikes back.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { control, enter, sleep } from '../tests/testServer.mjs';

// Puts the player right before a new monster and bumps into it. Returns its id.
async function provoke(client, username, monster) {
  const { ids: [id] } = await control('spawn', { username, monster });
  const { x, y } = await client.hear('monster_spawned', ({ instanceId }) => instanceId === id);
  await control('player', { username, x: x - 1, y });
  client.send('monster_combat_trigger', { instanceId: id });
  return id;
}

test('a tree breaks, leaves wood, and hits from afar do nothing', async () => {
  const anna = await enter('anna');
  const { chunks } = await anna.hear('chunkData');
  const tree = Object.values(chunks).flatMap(Object.values).find(({ type }) => type === 'farmtile_wood');
  await control('player', { username: 'anna', x: tree.x + 20, y: tree.y });
  anna.send('attackTileRequest', { farmTileId: tree.id });
  await control('player', { username: 'anna', x: tree.x, y: tree.y });
  for (let hit = 0; hit < tree.health; hit++) {
    anna.send('attackTileRequest', { farmTileId: tree.id });
    await anna.hear('update_farm_tile', ({ health }) => health === tree.health - hit - 1);
    await sleep(0.1);
  }
  assert.equal(anna.heard.filter(({ type }) => type === 'update_farm_tile').length, tree.health);
  const { items } = await anna.hear('lootDropItem');
  assert.ok(items.some(({ itemType, quantity }) => itemType === 'wood' && quantity > 0));
  anna.leave();
});

test('monsters fight back, death keeps until a respawn in the town', async () => {
  const anna = await enter('anna');
  await control('player', { username: 'anna', x: 40, y: -8 });
  const slime = await provoke(anna, 'anna', 'slime');
  await anna.hear('monster_attack_hit', ({ instanceId }) => instanceId === slime, 10);
  const striking = anna.heard.flatMap(({ type, payload }) => (type === 'monster_positions_batch' ? payload.updates : []))
    .filter(({ instanceId }) => instanceId === slime);
  assert.equal(striking.at(-1).state, 'attack');
  while (!anna.heard.some(({ type, payload }) => type === 'monster_died' && payload.instanceId === slime)) {
    anna.send('monster_damage', { instanceId: slime });
    await sleep(0.15);
  }

  await control('player', { username: 'anna', health: 1 });
  await provoke(anna, 'anna', 'golem');
  await anna.hear('playerDeath', undefined, 10);
  anna.send('respawnRequest', { username: 'anna', respawnPoint: 'clanZone' });
  await anna.hear('respawn_denied');
  anna.forget();
  anna.send('request_replay');
  assert.equal((await anna.hear('info')).profile.health, 0);
  anna.send('respawnRequest', { username: 'anna', respawnPoint: 'mainTown' });
  const { health, maxHealth } = await anna.hear('respawnResult');
  assert.equal(health, maxHealth);
  anna.leave();
});

test('two share a victory; gifts are found in the bag', async () => {
  const [dora, emil] = [await enter('dora'), await enter('emil')];
  for (const username of ['dora', 'emil']) await control('player', { username, x: 40, y: -8, level: 4 });
  const { ids: [golem] } = await control('spawn', { username: 'dora', monster: 'golem' });
  const { x, y } = await dora.hear('monster_spawned', ({ instanceId }) => instanceId === golem);
  while (!dora.heard.some(({ type, payload }) => type === 'monster_died' && payload.instanceId === golem)) {
    for (const [username, client] of [['dora', dora], ['emil', emil]]) {
      await control('player', { username, x, y, health: 999 });
      client.send('monster_damage', { instanceId: golem });
    }
    await sleep(0.1);
  }

  for (const client of [dora, emil]) {
    client.send('redeem_giftcode', { code: 'welcome' });
    await client.hear('lootDropItem', ({ items }) => items.some(({ itemType, evolved }) => itemType === 'weapon' && evolved === 3));
    await client.hear('info', ({ profile }) => profile.experience > 10 && profile.experience < 50);
  }
  dora.send('redeem_giftcode', { code: 'friends' });
  await dora.hear('load_player_mount', ({ playerMounts }) => playerMounts.some(({ mount }) => mount.type === 'unicorn'));
  dora.leave();
  emil.leave();
});
