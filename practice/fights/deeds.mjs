// What each player has done: monsters slain, players and pets struck down, buildings, trees and rocks broken. Newcomers have
// goals.
const GOALS = { killMonster: 20, breakTileMaterial: 10, breakTileWood: 10, breakTileIron: 10 };
const TILES = { farmtile: 'breakTileMaterial', farmtile_wood: 'breakTileWood', farmtile_iron: 'breakTileIron' };

export const newRecord = () => ({ deeds: {} });

const sendDeeds = (player) => player.send('starter_stats', { isStarter: Boolean(player.record.isNewcomer), stats: player.record.deeds, milestones: GOALS });
export const replay = [{ progress: 0.9, tell: sendDeeds }];

function count(player, deed) {
  if (player.isBot) return;
  const { deeds } = player.record;
  deeds[deed] = (deeds[deed] ?? 0) + 1;
  sendDeeds(player);
}

export const grewUp = sendDeeds;
export const slew = (player, { type }) => count(player, type === 'monster' ? 'killMonster' : 'killBoss');
export const defeated = (player) => count(player, 'killPlayer');
export const overcame = (player) => count(player, 'killPet');
export const razed = (player) => count(player, 'killBuilding');
export const felled = (player, tile) => count(player, TILES[tile.object.type]);
