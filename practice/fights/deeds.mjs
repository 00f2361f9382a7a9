// What each player has done: monsters slain, players and pets struck down, buildings, trees and rocks broken. Newcomers see
// their goals; whoever reaches one is rewarded, once.
import { giveLoot } from '../things/loot.mjs';

const GOALS = {
  killMonster: { count: 20, text: 'msg.goal.monsters' }, breakTileMaterial: { count: 10, text: 'msg.goal.rocks' },
  breakTileWood: { count: 10, text: 'msg.goal.trees' }, breakTileIron: { count: 10, text: 'msg.goal.iron' },
};
const REWARD = { kind: 'currency', type: 'green_diamond', amount: 50 };
const TILES = { farmtile: 'breakTileMaterial', farmtile_wood: 'breakTileWood', farmtile_iron: 'breakTileIron' };

export const newRecord = () => ({ deeds: {} });

function sendDeeds(player) {
  const { deeds, isNewcomer } = player.record;
  const goals = Object.entries(GOALS).map(([deed, { count: goal }]) => [deed, goal]);
  const milestones = Object.fromEntries(goals.filter(([deed, goal]) => (deeds[deed] ?? 0) < goal));  // those still ahead
  player.send('starter_stats', { isStarter: Boolean(isNewcomer), stats: deeds, milestones });
}
export const replay = [{ progress: 0.9, tell: sendDeeds }];

function count(player, deed) {
  if (player.isBot) return;
  const { deeds } = player.record;
  deeds[deed] = (deeds[deed] ?? 0) + 1;
  sendDeeds(player);
  const goal = GOALS[deed];
  if (deeds[deed] !== goal?.count) return;
  giveLoot(player, [REWARD]);
  player.notify(goal.text, goal.count, REWARD.amount);
}

export const grewUp = sendDeeds;
export const slew = (player, { type }) => count(player, type === 'monster' ? 'killMonster' : 'killBoss');
export const defeated = (player) => count(player, 'killPlayer');
export const overcame = (player) => count(player, 'killPet');
export const razed = (player) => count(player, 'killBuilding');
export const felled = (player, tile) => count(player, TILES[tile.object.type]);
