// Trees and rocks: they lose health, break, leave something and grow back.
import { ask } from '../world/answers.mjs';
import { mayStrike, tileDamage } from './combat.mjs';
import * as data from '../world/data.mjs';
import { giveLoot, rollLoot } from '../things/loot.mjs';

const DAMAGE_PER_HIT = 1;
const EXPERIENCE = 2;

// Only those who hold a tile's chunk hear of it.
function tellHolders(world, map, tile, type, payload) {
  for (const player of world.players.values()) {
    if (player.map === map && player.chunks.has(tile.chunk)) player.send(type, payload);
  }
}

function sendChunks(player) {
  player.chunks.clear();
  player.map.stream(player);
}

export const replay = [{ progress: 0.85, tell: sendChunks }];

export function step(world, map, now) {
  for (const tile of map.broken) {
    if (now < tile.respawnAt) continue;
    map.broken.delete(tile);
    tile.object.health = tile.object.maxhealth;
    tellHolders(world, map, tile, 'respawnObject', { farmObject: tile.object });
  }
}

export const answers = {
  attackTileRequest(world, player, { farmTileId }) {
    const { map } = player;
    const tile = map.tiles.get(farmTileId);
    if (!tile || tile.object.health <= 0 || !mayStrike(player, tile.object)) return;
    const row = data.tiles.get(tile.object.type);
    tile.object.health = Math.max(0, tile.object.health - tileDamage(player.stats.atk, DAMAGE_PER_HIT));
    tellHolders(world, map, tile, 'update_farm_tile', { farmTileId, health: tile.object.health });
    if (tile.object.health > 0) return;
    tile.respawnAt = Date.now() + row.respawnSeconds * 1000;
    map.broken.add(tile);
    const bonus = { wood: player.stats.wood_up, iron: player.stats.iron_up, material: player.stats.mat_up };
    giveLoot(player, rollLoot(world, row.loot).map((reward) => ({ ...reward, amount: Math.round(reward.amount * (1 + (bonus[reward.type] ?? 0) / 100)) })));
    player.gainExperience(EXPERIENCE);
    ask('felled', player, tile);
  },
};
