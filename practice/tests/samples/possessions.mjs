// Samples: items, workshops, mounts, cosmetics, trade, quests, notices.
import { avatar, baby, FUTURE, item, lines, mount, PAST, rune, stacks } from './shared.mjs';

const outfit = {
  id: 'outfit-1', playerId: 'sample_owner', name: 'Ranger', isDefault: false, isActive: true, isMarketListed: true,
  slots: [{ slotType: 'helmet', evolved: 3, bonusStat: 'Armor', bonusValue: 6.5, activeSet: 4, bonusRarity: 'rare' }],
};
const skin = { id: 'skin-1', playerId: 'sample_owner', skinType: 'cloak', evolved: 2, boxKey: 'box_silver' };
const stone = {
  success: true, message: 'done', newGold: 20000001, tier: 3, rollSuccess: true, lostCount: 2, stacks, gained: [{ tier: 4, count: 1 }],
  removedMountId: '', removedOutfitId: '', enhancedItemId: '', statKey: '', statIndex: 0, newValue: 0, lineTier: 2.5,
};
const logEntry = {
  id: 'log-1', type: 'boss_kill', at: PAST,
  args: { gold: 500, name: 'Forest Lord', first: 'true', items: [{ t: 'stone', e: 3 }, { k: 'mount', t: 'tiger', e: 1, q: -4, s: 'extra' }] },
};

export const possessions = {
  crafting_result: { resultMessage: { Type: 2, Content: 'crafted' }, item, newGold: -1, new_gold: 300 },
  sell_item_result: { success: true, itemId: 'item-1', isMount: false, priceAdded: 75, currencyType: 'gold', newTotal: 20000076, message: 'sold' },
  quest_state: {
    date: '2025-12-25', resetAtMs: FUTURE, claimed: false, claimable: true, stoneHarvest: true, claimPoint: 99.4, rerollCost: 15, point: 42,
    quests: [
      { id: 'quest-1', kind: 'kill_monster', target: 10, progress: 3, done: false, monsterId: 'slime', monsterName: 'Slime', itemType: '', currency: '', lines: [], evolved: 0, hp: 0, petType: '' },
      { id: 'quest-2', kind: 'submit_equip_lines', target: 1, progress: 1, done: true, itemType: 'weapon', currency: 'gold', lines: ['Damage', null, 'Armor'], evolved: 2.5, hp: 3.5, petType: 'fox' },
    ],
  },
  logs_list: { scope: 'clan', entries: [logEntry, { id: 'log-2', at: PAST }] },
  log_new: { scope: 'player', entry: { ...logEntry, id: 'log-3' } },
  breeding_result: {
    success: true, message: 'born', deletedMountIds: ['mount-8', null, 'mount-9'], babyMount: baby, isTwin: true, babyMountTwin: { ...baby, id: 'mount-3', gender: 1 },
    newGreenDiamond: 41, newRedDiamond: 16777219,
  },
  baby_stage_update: {
    success: true, mountId: 'mount-2', is_baby: 1, stage_index: 2.9, stage_total: 5, phase: 1, countdown_seconds: 13.5, ext_effect: lines(['Speed', 4.5]), baby_effect: lines(['Damage', -1]),
    mount: { id: 'wolf', name: 'Cub', type: 'wolf', health: 95.5, speed: 21.5, stats: lines(['Speed', 21.5]) }, baby_quest: { fed: true, required: [null, 'food'] },
    evo_effect: lines(['Armor', 2.5]), evo_rarity: 'epic',
  },
  baby_feed_quest_result: { success: true, message: 'yum', mountId: 'mount-2', consumedItemId: 'item-5', consumedItemDeleted: false, consumedItemRemainingQty: 4, boosted: true, newRedDiamond: 195 },
  cooking_result: {
    success: true, message: 'tasty', consumedItemIds: [null, 'food-1'], newGold: 480,
    resultFood: { id: 'soup-1', itemType: 'soup', evolved: 2, quantity: 1, itemName: 'Soup', itemDescription: 'Hot', extEffects: lines(['Armor', 7.5]) },
  },
  stone_combine_result: stone,
  stone_split_result: { ...stone, rollSuccess: false, tier: 2 },
  stone_decompose_mount_result: { ...stone, removedMountId: 'mount-9' },
  stone_decompose_outfit_result: { ...stone, removedOutfitId: 'outfit-9' },
  stone_enhance_result: { ...stone, enhancedItemId: 'item-1', statKey: 'Damage', statIndex: 1, newValue: 14.5 },
  stone_seed_clone_result: { ...stone, success: false, message: 'seed_missing' },
  eat_soup_result: { success: true, message: 'warm', soupId: 'soup-1', soupEvolved: 2, durationSeconds: 300, expireAt: FUTURE, buffStats: lines(['Armor', 7.5], ['Speed', 3]) },
  potion_extract_result: {
    success: true, message: 'brewed', new_gold: 470, tier: 1, count: 6, amount: 35, stacks: [{ id: 'herb-1', itemType: 'stone', evolved: 1, quantity: 9 }, { id: 'herb-2', evolved: 2, quantity: 4 }],
    potion: { id: 'potion-1', itemId: 'potion_0', playerId: 'sample_owner', itemName: 'Potion', itemDescription: 'Red', amount: 35.8 },
  },
  potion_use_start: { itemId: 'potion-1', amount: 35, durationMs: 1500 },
  potion_use_cancel: { itemId: 'potion-1', reason: 'moved' },
  potion_use_result: { success: true, message: 'ignored', itemId: 'potion-1', amount: 35, heal: 30, health: 110.5, maxHealth: 120 },
  soup_expired: null,
  refine_result: { success: true, message: 'refined', newGreenDiamond: 39, rune: { ...rune, ext_effect: lines(['Damage', 5.5], ['COUNT_REFINE', 3.9]) } },
  player_skins: { skins: [skin, 5] },
  player_outfits: { outfits: [outfit] },
  assemble_outfit_result: { success: true, message: 'assembled', outfit },
  toggle_outfit_result: { success: true, outfitId: 'outfit-1', isActive: true },
  active_outfit_result: { success: true, message: 'worn', outfitId: 'outfit-1' },
  set_avatar_result: { success: true, message: 'shown', avatar },
  player_avatar: { username: 'sample_other', avatar },
  sell_skin_result: { success: true, skinId: 'skin-1', price_added: 50, new_total: 93, message: 'sold' },
  sell_outfit_result: { success: true, outfitId: 'outfit-1', priceAdded: 80, newTotal: 173, message: 'sold' },
  open_skin_box_result: { success: true, message: 'won', skin: { ...skin, id: 'skin-2', skinType: 'helmet' } },
  leaderboard_result: {
    type: 'player', myRank: 5, myMerit: 57, myClanAvatar: avatar,
    players: [{ rank: 1, username: 'sample_other', displayName: 'Other', warMerit: 900, avatar }], clans: [{ rank: 2, clanName: 'Oak', clanWarMerit: 4100, avatar }],
  },
  save_player_setting_result: { success: true, settings: { language: 'en', soundVolume: 0.75, musicVolume: 0.5 } },
  notify: { type: 'user', key: 'msg.sample', args: ['one', null, 3] },
  mount_line_cap: { cap: 4 },
  server_maintenance_warning: { countdownSeconds: 90, reason: 'Update', kickMessage: 'Back soon' },
  server_maintenance_kick: { reason: 'Update', kickMessage: 'Back soon' },
  market_browse_result: {
    total: 31, available: 12, waiting: 2,
    listings: [
      { id: 'listing-1', type: 'mount', price: 150, sellerName: 'Other', createdAt: '2025-12-25T10:00:00Z', mount: { type: 'wolf' }, mountType: 'horse', evolved: 3, mountEvolved: 1, gender: 1, allowBreed: true, ext_effect: lines(['Speed', 54]), evo_rarity: 'rare' },
      {
        id: 'listing-2', type: 'outfit', price: 90, sellerName: 'Third', itemName: 'Ranger', itemType: 'outfit', evolved: 2, rarity: 'epic', stats: lines(['Armor', 6.5]), extEffects: lines(['Health', 4]),
        outfitSlots: outfit.slots, isBaby: true, stageIndex: 2, stageTotal: 5, phase: 1, countdownSeconds: 90, baby_effect: lines(['Damage', -1]), evo_effect: lines(['Speed', 2.5]),
      },
    ],
  },
  market_list_result: { success: true, message: 'listed', stoneStack: { id: 'stack-1', quantity: 8, evolved: 1 } },
  market_buy_result: { success: false, message: 'not_enough_diamond' },
  market_cancel_result: { success: true, message: 'cancelled' },
  market_delist_result: { success: true, message: 'delisted' },
  npc_trade_result: { success: true, message: 'traded', tradeId: 'trade-1', newCurrencyTotal: 16777217, dailyUsed: 2, dailyLimit: 5, skinType: 'cloak', skinEvolved: 3, buildingType: 'turret', buildingSkinKey: 'frost' },
  npc_trade_daily_data: { trades: { 'trade-1': 2, 'trade-2': 'x', 'trade-3': null }, backpackOwned: 1, backpackMax: 3, resetCost: 25 },
  npc_trade_reset_result: { success: true, message: 'reset', tradeId: 'trade-1', dailyUsed: 0, dailyLimit: 5, cost: 25, newCurrencyTotal: 170 },
  starter_stats: {
    isStarter: true, stats: { killMonster: 11, killBoss: 2, killPlayer: 3, killPet: 4, killBuilding: 5, breakTileMaterial: 16, breakTileWood: 17, breakTileIron: 18 },
    milestones: { killMonster: 50, breakTileMaterial: 60, breakTileWood: 70, breakTileIron: 80 },
  },
  golden_hour_state: { active: true, multiplier: 1.5, resource: true, gold: false, greenDiamond: true, endAt: FUTURE },
  backpack_list: { max: 5, cooldownMs: 9000, backpacks: [{ id: 'pack-1', slotIndex: 2, helmetItemId: 'i1', armorItemId: 'i2', cloakItemId: 'i3', bootsItemId: 'i4', weaponItemId: 'i5', mountId: 'm1' }] },
  backpack_apply_result: { success: true, backpackId: 'pack-1', changed: 3, cooldownLeftMs: 8500 },
  giftcode_result: { success: true, message: '', code: 'WELCOME', rewards: [{ kind: 'currency', key: 'gold', quantity: 500, evolved: 0 }, { kind: 'item', key: 'weapon', quantity: 1, evolved: 3 }] },
  event_schedule: {
    serverTime: PAST,
    entries: [{ kind: 'invasion', key: 'ember_dragon', name: 'Invasion', mapId: 'map_meadow', active: true, startAt: PAST, endAt: FUTURE, multiplier: 2.5, alive: 3, total: 8, stage: 'fight', regEndAt: PAST + 5 }],
  },
  test_command_result: { command: 'give', message: 'given', ok: true },
  garden_state: {
    objectId: 'garden-1', plotCount: 12, cols: 4, now: PAST, crossFromMs: 1000, crossToMs: 2000, syncMs: 3000, maxYield: 9, growMs: 60000,
    plots: [{ i: 3, stage: 'growing', seed: 2, yield: 5, plantedAt: PAST, readyAt: FUTURE, needsCare: true, thirstAt: PAST + 1, wateredAt: PAST + 2, growMs: 50000, witherAt: FUTURE + 3, owner: 'Other', mine: true, bonus: -1, bonusYield: 2 }, {}],
  },
  garden_result: { action: 'harvest', ok: true, code: 'ok', message: 'harvested', plot: 3, stacks, gains: [{ itemType: 'herb', evolved: 2, quantity: 5 }] },
  ground_loot_list: { items: [{ id: 'pile-1', itemType: 'helmet', evolved: 3, quantity: 1, isEquipment: true, pickupSeconds: 0.8, x: 2.5, y: 3.5, fromX: 1.5, fromY: 4.5, droppedBy: 'Other', remainSeconds: 55.5 }, { quantity: 2 }] },
  ground_loot_spawned: { id: 'pile-2', itemType: 'wood', evolved: 0, quantity: 6, isEquipment: false, pickupSeconds: 0.6, x: -2.5, y: 3.25, fromX: -1.5, fromY: 4.25, droppedBy: 'Third', remainSeconds: 60 },
  ground_loot_removed: { id: 'pile-2', reason: 'expired' },
  ground_loot_pickup_result: { id: 'pile-1', ok: 'true', reason: 'full' },
};

// Both kinds of mount lists at once are worth a look, too.
possessions.load_player_mount = { playerMounts: [mount, baby] };
