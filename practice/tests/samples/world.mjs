// Samples: the session, players, the map and its monsters.
import { avatar, figure, FUTURE, item, lines, mount, PAST, rune } from './shared.mjs';

const tile = (id, more) => ({ id, mapId: 'map_meadow', name: 'farmtile_wood', type: 'farmtile_wood', x: 1.5, y: 2.25, health: 4, respawnTime: 45, maxhealth: 6, ...more });
const { maxhealth, ...rest } = tile('sample_dead', { health: 0 });
const oldTile = { ...rest, maxHealth: maxhealth };  // the server has two spellings
const monster = {
  instanceId: 'sample_monster', monsterId: 'slime', name: 'Sample slime', maxHealth: 80.5, health: 60.25, x: 5.5, y: -3.5, despawnTime: 120, type: 'monster',
  effect: lines(['damage', 12], ['', 5], ['armor', 3.5]), typeEffect: null, bossRewardConfig: null,
};
const ranking = [
  { username: 'sample_other', displayName: 'Other', totalDamage: 901.5, rank: 1, avatar },
  { username: 'sample_third', displayName: '', totalDamage: 400, rank: 2 },
];

export const world = {
  info: (player) => ({
    serverTime: Date.now(),
    profile: {
      ...player.describe(), displayName: 'Sample', clanName: 'Oak', clanRank: 'leader', aura: 'ice', nametag: 2, clanNametag: 1, vfxAnim: 3,
      gold: 20000001.5, red_diamond: 16777217, green_diamond: 43, warMerit: 57,
    },
    playerDbId: 77,
    map: {
      id: player.map.id, name: 'Sample map', mode: 'war', season: 'autumn', width: player.map.size, height: player.map.size,
      pvpEnabled: false, lootMode: 'brutal', allowShield: false, allowCatch: true, clanBuild: true,
    },
    activeShield: { expireAt: FUTURE, starter: false },
    safeZone: { inside: true, zoneName: 'Sample village' },
    activeSoup: { message: 'warm', soupId: 'soup-1', soupEvolved: 2, durationSeconds: 300, expireAt: FUTURE, buffStats: lines(['Armor', 7.5]) },
    playerSetting: { language: 'en', soundVolume: 0.25, musicVolume: 1.7 },
    gameSetting: { sample: 1 },
    statConfigs: { Damage: { common_max: 4, rare_max: 8, epic_max: 16, legendary_max: 28 } },
    evolveRates: { craft: 21.5, breed: 16.5, twin: 5.5, lineCap: 11, mountLineCap: 3, claimFed: 66, claimUnfed: 31 },
  }),
  load_player_items: { items: [item, rune] },
  load_player_mount: { playerMounts: [mount] },
  update_player_position: (player) => ({ x: player.x, y: player.y }),
  load_other_player: { any: figure, other: { ...figure, username: 'sample_third', displayName: '' }, broken: 5 },
  onAddPlayer: { ...figure, username: 'sample_new', level: 13 },
  onRemovePlayer: 'sample_new',
  remotePlayerMove: { username: 'sample_other', x: 5.5, y: -6, directionX: 1, directionY: 0, serverTime: PAST, speedFactor: 0.5, clientTime: 123456 },
  mvb: { t: PAST, m: [['sample_other', 6.5, -6, 1, 0, 0.75, 250.9, 123506], ['sample_third', 1, 2, 0, 1, 1], [7, 1, 2, 0, 1, 1], ['short', 1]] },
  remotePlayerStop: { username: 'sample_other', x: 7.5, y: -6, directionX: 1, directionY: 0, serverTime: PAST, speedFactor: 0 },
  remotePlayerAttack: { username: 'sample_other', cycleSeconds: 0.625 },
  remotePlayerStopAttack: 'sample_other',
  playerRemoteItems: { items: [{ ...item, playerId: 'sample_other' }] },
  playerRemoteMounts: { playerMounts: [{ ...mount, playerId: 'sample_other' }] },
  remotePlayerEquip: {
    username: 'sample_other', isMount: false, isEquip: true, type: 'helmet', evolved: 3, stats: lines(['Armor', 12]), evoStats: lines(['Health', 40.5]),
    activeSet: 4, outfitId: 'outfit-2', owned: true, evoRarity: 'mystic', evo_rarity: 'common',
  },
  remotePlayerStatsUpdate: {
    username: 'sample_other', speed: 53, atkSpeed: 65, atk: 72, armor: 32, maxHealth: 250, health: 200.5, accuracy: 9, lifeSteal: 5, counter: 6, critical: 12,
    mat_up: 16, wood_up: 17, iron_up: 18,
  },
  update_farm_tile: { farmTileId: 'sample_tile', health: 3 },
  remotePlayerChat: { username: 'sample_other', message: 'Xin chào, <b>bạn</b>!' },
  chunkData: { mapId: 'map_meadow', chunks: { '90:90': { sample_tile: tile('sample_tile'), sample_dead: oldTile } }, unloadChunks: ['91:91'] },
  staticChunkData: { mapId: 'map_meadow', chunks: { '90:90': { sample_bush: { id: 'sample_bush', mapId: 'map_meadow', name: 'bush', type: 'decoration', x: 2.5, y: 3.5 } } }, unloadChunks: ['91:91'] },
  remote_map_chunk: { mapId: 'map_highland', farm: { '1:1': { far_tile: tile('far_tile', { mapId: 'map_highland' }) } }, stat: { '1:1': { far_bush: { id: 'far_bush', name: 'bush', x: 1, y: 2 } } } },
  ping: '12.7, x, -3.9, 40',
  anotherDeviceLogin: {},
  pause_kick: {},
  switch_map_result: { success: false, mapId: 'map_highland', reason: 'map.switch.level' },
  playerTakenDamage: {
    username: 'sample_other', health: 150.5, maxHealth: 240, attackerUsername: 'sample_third', damage: 30.25, isCrit: true,
    lifestealHeal: 9.5, reflectDamage: 4.25, isReflect: false, isPvp: true,
  },
  combatResult: (player) => ({
    attackerUsername: player.username, defenderUsername: 'sample_other', damage: 33.5, isCrit: true, lifestealHeal: 10.5, reflectDamage: 2.25, attackerNewHp: player.health,
  }),
  respawnObject: { farmObject: tile('sample_dead', { health: 6 }) },
  lootDropItem: { items: [{ itemType: 'Gold', quantity: 50, evolved: 0 }, null, { ...item, id: 'item-2' }] },
  auto_farm_state: { active: false, secondsLeft: 3725, dailySeconds: 18000, config: { tiles: ['farmtile_wood'], radius: 25, sell: ['wood'], kill: ['slime'] }, centerX: 3.5, centerY: -4.5 },
  auto_farm_catalog: {
    tiles: ['farmtile', 'farmtile_wood', 'farmtile_iron'], sell: [{ key: 'wood', type: 'wood', evolved: -1 }, { key: 'food_2', type: 'food', evolved: 2 }],
    monsters: [{ id: 'slime', name: 'Slime' }, { id: 'boar', name: 'Boar' }], dailySeconds: 18000, minRadius: 10, maxRadius: 100,
  },
  auto_move: { x: 3.5, y: -4.5, dirX: 0.6, dirY: 0.8, moving: true, speedFactor: 0.75 },
  playerDeath: { username: 'sample_other', killerName: 'Slime', killerUsername: '' },
  respawnResult: { username: 'sample_other', health: 120.5, maxHealth: 240, x: 1.5, y: 2.5 },
  respawn_denied: { reason: 'no_clan_zone' },
  playerRemoteDeath: { username: 'sample_other', killerName: 'Third', killerUsername: 'sample_third' },
  playerRemoteRespawn: { username: 'sample_other', health: 121.5, x: 2.5, y: 3.5 },
  monster_spawned: monster,
  monster_damaged: { instanceId: 'sample_monster', newHealth: 40.25, damage: 20.5, attackerUsername: 'sample_other', isCrit: true, lifestealHeal: 6.5, reflectDamage: 1.25 },
  monster_died: { instanceId: 'sample_monster', killerUsername: 'sample_other', corpseMs: 4000, lootItems: [{ kind: 'currency', itemType: 'gold', itemName: 'Gold', itemId: 'gold', amount: 12, evolved: 9 }] },
  monster_despawned: { instanceId: 'sample_monster' },
  monster_position_update: { instanceId: 'sample_monster', x: 6.5, y: -3.5, state: 'move', dirX: 1, dirY: 0 },
  monster_positions_batch: { updates: [{ instanceId: 'sample_monster', x: 7.5, y: -3.25, state: 'attack', dirX: 0.6, dirY: 0.8 }, { x: 1 }, { instanceId: 'sample_boss', x: 9.5, y: 1.5, state: null, dirX: 0, dirY: -1 }] },
  monsters_batch: {
    monsters: [monster, 3, {
      ...monster, instanceId: 'sample_boss', monsterId: 'forest_lord', name: '', maxHealth: 0, health: 2400, type: 'boss', typeEffect: { boss_range: 10.5, boss_danger_range: 5.5 },
      bossRewardConfig: { default_threshold: 2000, rewards: { top_1: { loot: [{ kind: 'merit', type: 'war_merit', minAmount: 3, maxAmount: 5, dropChance: 1 }] } } },
    }, { ...monster, instanceId: 'sample_invader', monsterId: 'ember_dragon', type: 'boss_invasion', typeEffect: { invasion: { zone_radius: 12.5 } } }],
  },
  monster_attack_start: { instanceId: 'sample_monster', targetSessionId: 'some-session', dirX: 0.6, dirY: -0.8, attackInterval: 1.25 },
  monster_attack_stop: { instanceId: 'sample_monster' },
  monster_attack_hit: { instanceId: 'sample_monster', dirX: 0.6, dirY: -0.8, damage: 11.5, isCrit: true, reflectDamage: 2.25, lifestealHeal: 3.75, targetUsername: 'sample_other' },
  boss_leaderboard: { instanceId: 'sample_boss', bossName: 'Forest Lord', myDamage: 250.5, myRank: 3, totalParticipants: 8, leaderboard: ranking },
  boss_reward: {
    bossName: 'Forest Lord', tiers: ['top_3', 'killer'], warMerit: 12, clanWarMerit: 7,
    mounts: [{ mount: { type: 'tiger' }, evolved: 2 }, { mount: {}, evolved: 1 }], finalLeaderboard: ranking,
  },
  pending_rewards_claimed: { rewards: [{ title: 'Season', source: 'arena' }, { title: 'Boss', source: 'forest_lord' }] },
  war_merit_updated: (player) => ({ username: player.username, newWarMerit: 69, delta: 12, reason: 'boss' }),
  load_complete: {},
  loading_progress: { step: 'world', progress: 0.5 },
  shield_state: { username: 'sample_other', active: true, expireAt: FUTURE, starter: false },
  shield_expired: { username: 'sample_other' },
  safezone_state: { username: 'sample_other', inside: true, zoneName: 'Village' },
  safezone_list: { mapId: 'map_meadow', zones: [{ id: 'sample_zone', name: 'Sample', xMin: -18.5, yMin: -12.25, xMax: 18.5, yMax: 14.75 }, 4] },
  invasion_zone_state: { username: 'sample_other', inside: true },
  invasion_zone_snapshot: { usernames: ['sample_third', null, ''], corpses: [{ id: 'sample_corpse', x: 3.5, y: 4.5, radius: 12.5, remainMs: 3000 }] },
  status_effect_hit: { effect: 'poison', targetKind: 'player', targetId: 'sample_other', damage: 4.5, health: 140.5, maxHealth: 240 },
  status_effect_state: { effect: 'stun', targetKind: 'player', targetId: 'sample_other', active: 1, durationMs: 1500 },
  vfx_cast: {
    fx: 'quake', castId: 'cast-1', type: 'boss', visual: 'earth', shape: 'disc', sourceKind: 'monster', sourceId: 'sample_boss', anchorId: 'anchor-1', x: 1.5, y: 2.5,
    telegraphMs: 900, zoneRadius: 2.25, groundRatio: 0.6, zones: [{ x: 1.25, y: 2.75 }, { x: 3.5 }, 7], ringRadius: 4.5, ringBand: 1.25, wave: 2.7, poolRadius: 3.25, durationMs: 1200,
  },
  vfx_hit: { fx: 'quake', castId: 'cast-1', sourceKind: 'monster', sourceId: 'sample_boss', victims: [{ username: 'sample_other', damage: 17.5, isCrit: true, reflect: 2.5 }, {}] },
  vfx_aura: { username: 'sample_other', aura: 'storm' },
  vfx_nametag: { username: 'sample_other', nametag: 3, clanNametag: 2 },
  vfx_anim: { username: 'sample_other', vfxAnim: 4 },
};
