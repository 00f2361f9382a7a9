// Pieces that several samples carry. Every number differs from its neighbours, so that a mixed-up field shows.
export const PAST = 1766620800123;    // server time in ms, a moment gone by
export const FUTURE = 4102444800456;  // and one far ahead

export const lines = (...pairs) => pairs.map(([key, value]) => ({ key, value }));

export const item = {
  id: 'item-1', itemId: 'weapon_2', playerId: 'sample_owner', quantity: 7, isEquipped: true, isSelected: false,
  stats: lines(['Damage', 12.5], ['Critical', 3]), pos: 4, itemName: 'Sample sword', itemDescription: 'Sharp on one side', itemType: 'weapon', evolved: 2,
  canSelected: true, evoStats: lines(['AttackSpeed', 6.25]), activeSet: 3, evoRarity: 'epic', countRefine: 5, outfitId: 'outfit-1',
  is_hatching: false, isMarketListed: true, owned: true, canCraftEquipment: false, ext_effect: 8.5, extEffects: lines(['LifeSteal', 1.5]),
};

export const rune = {
  ...item, id: 'rune-1', itemId: 'rune_1', itemType: 'rune', itemName: 'Sample rune', evolved: 1, isEquipped: false,
  stats: lines(['Armor', 9], ['Count_Refine', 2.5], ['count_refine', 8]),
};

export const mount = {
  id: 'mount-1', playerId: 'sample_owner', mount: { id: 'horse', name: 'Sample horse', health: 210.5, speed: 45.25, type: 'horse', stats: lines(['Speed', 45.25]) },
  isPet: false, is_selected: 1, equipped: true, evolved: 1, gender: 1, ext_effect: lines(['Speed', 54], ['Health', 20.5]), baby_effect: [], evo_effect: lines(['Armor', 4.5]),
  evo_rarity: 'rare', stage_index: 0, stage_total: 0, phase: 0, countdown_seconds: 0, is_baby: 0, allowBreed: true, isMarketListed: false, isBred: true, isRaised: false,
  arenaEligible: true, arenaEntryId: 'entry-1', arenaPoints: 31, arenaWins: 6, arenaLosses: 2, arenaDormant: ['Speed', 'Armor'],
};

export const baby = {
  id: 'mount-2', playerId: 'sample_owner', mount: { id: 'wolf', name: 'Sample cub', health: 90, speed: 20, type: 'wolf', stats: [] },
  evolved: 0, gender: 0, is_baby: 1, stageIndex: 2, stageTotal: 5, phase: 1, countdownSeconds: 90, allow_breed: 0,
  babyEffect: lines(['Damage', -1], ['Speed', 3.5]), baby_quest: { fed: false, required: ['food', null, 'wood'] }, evoRarity: 'common',
};

export const avatar = { name: 'Sample look', outfitId: 'outfit-1', slots: [{ slotType: 'helmet', evolved: 3 }, { slotType: 'boots', evolved: 1 }] };

export const figure = {
  username: 'sample_other', displayName: 'Other', locationId: 'map_meadow', clanName: 'Oak', clanRank: 'deputy', aura: 'fire', nametag: 2, clanNametag: 1, vfxAnim: 3,
  x: 4.5, y: -6.25, directionX: 0.6, directionY: -0.8, level: 12, experience: 345.5, health: 180.5, maxHealth: 240,
  armor: 31, speed: 52.5, atkSpeed: 64, counter: 5, atk: 71.5, accuracy: 8, lifeSteal: 4, critical: 11, mat_up: 13, wood_up: 14, iron_up: 15,
};

export const stacks = [
  { id: 'stack-1', itemId: 'stone_1', playerId: 'sample_owner', itemType: 'stone', evolved: 1, quantity: 12, itemName: 'Blue stone', itemDescription: 'Hums' },
  { id: 'stack-2', evolved: 2.9, quantity: 3 },
];
