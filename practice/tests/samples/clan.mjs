// Samples: clans, their territory, storage and pets, and the mount arena.
import { avatar, FUTURE, lines, PAST, stacks } from './shared.mjs';

const clan = {
  id: 'clan-1', name: 'Oak', description: 'Trees first', leaderId: 'player-1', leaderName: 'Other', level: 4, clanWarMerit: 4100, currency: 777, maxSlots: 20, storageSlots: 30, memberCount: 9,
  storageCount: 2, medicalCount: 1, ballistaCount: 3, cannonCount: 5, petCount: 6, petCapacity: 8, hasZone: true,
};
const building = {
  id: 'object-1', type: 'turret', x: 12.5, y: -8.5, level: 3, health: 99.9, maxHealth: 400, upgradeRate: 62.5, rarity: 'epic', range: 7.5, state: 'alive', decayAt: FUTURE,
  stats: lines(['Damage', 21.5], ['', 5]), storageSlot: 10, gardenPlot: 12, justBuilt: true, skin: 'frost',
};
const zone = {
  clanId: 'clan-1', clanName: 'Oak', centerX: 14.5, centerY: -9.5, size: 24.5, skinEvolved: 2, buildMode: true, buildModeNextToggleAt: FUTURE, raidShieldUntil: FUTURE + 1, upkeepDecayAt: FUTURE + 2, objects: [building, 4],
};
const pet = {
  id: 'pet-1', type: 'fox', name: 'Rusty', clanId: 'clan-1', clanName: 'Oak', x: 3.5, y: 4.5, health: 70.5, maxHealth: 90, speed: 2.25, atkSpeed: 1.5, effectType: 'poison', effectRate: 12.5, rarity: 'rare',
  baseEffect: lines(['Damage', 8.5]), extEffect: lines(['Speed', 2.5]), element: 'fire', growth: 45.5, isAdult: true, isHungry: true, hungryFood: 3, feedCount: 7, carriedBy: 'sample_other',
  stance: 'aggressive', effectiveStance: 'follow', state: 'alive', reviveAvailableAt: FUTURE, overflow: true, buildWaiting: true, slotIndex: 2, ownerName: 'Other', isWild: false, remoteMap: true,
};
const fighter = (entryId, more) => ({
  entryId, tenant: 'practice', server: 'Practice', wins: 6, losses: 2, owner: 'Other', type: 'horse', tier: 1, maxHp: 500, speed: 3.5, cycleMs: 640, lines: [{ k: 'Speed', v: 54 }], evo: { k: 'Damage', v: 12, r: 'epic' }, ...more,
});
const sched = { regOpenAt: PAST, regEndAt: PAST + 1, startAt: PAST + 2, endAt: FUTURE };

export const clans = {
  clan_result: { success: true, action: 'create', message: 'founded', clan, newGreenDiamond: 250 },
  clan_info: {
    hasClan: true, clan, myRank: 'deputy',
    members: [{ id: 'member-1', playerId: 'player-1', username: 'sample_other', displayName: 'Other', rank: 'leader', contributionPoints: 88, level: 12, joinedAt: '2025-01-02', isOnline: true, avatar }],
  },
  clan_invite_result: { success: true, message: 'invited' },
  clan_join_lock_state: { username: 'sample_other', lockedUntil: FUTURE },
  clan_invite_received: { inviterUsername: 'sample_other', inviterDisplayName: 'Other', clanName: 'Oak', clanId: 'clan-1' },
  clan_invite_respond_result: { success: false, message: 'clan_full', targetUsername: 'sample_other' },
  remote_player_clan_update: { username: 'sample_other', clanName: 'Elm' },
  clan_member_action_result: { success: true, action: 'kick', message: 'kicked', targetUsername: 'sample_other' },
  clan_kicked: { clanName: 'Oak', message: 'bye' },
  clan_member_status_changed: { username: 'sample_other', isOnline: false },
  clanzone_list: { zones: [zone, 7] },
  clanzone_upsert: { ...zone, clanName: 'Oak and Elm' },
  clanzone_removed: { clanId: 'clan-9' },
  clanzone_hide_objects: { ids: [null, '', 12, 'sample_bush'] },
  clanzone_result: { action: 'build', ok: true, code: 'ok', message: 'built' },
  clan_object_damaged: { id: 'object-1', newHealth: 80.5, damage: 19.5, isCrit: true, attackerUsername: 'sample_other' },
  clan_object_destroyed: { id: 'object-9' },
  clan_object_collapsed: { id: 'object-1', decayAt: FUTURE },
  clan_object_restored: { id: 'object-1', health: 300.5, maxHealth: 400 },
  clan_object_added: { clanId: 'clan-1', object: { id: 'object-2', type: 'garden', x: 15.5, y: -9.5, level: 1, health: 120, maxHealth: 120 } },
  clan_object_upgraded: { object: { ...building, level: 4 } },
  clan_object_skin: { id: 'object-1', skin: 'ember' },
  building_skin_list: { objectId: 'object-1', objectType: 'turret', currentSkin: 'frost', canApply: true, skins: [{ id: 'bskin-1', skinKey: 'ember', state: 'used' }, { id: 'bskin-2', skinKey: 'frost' }] },
  building_skin_result: { ok: 1, code: 'ok', objectId: 'object-1' },
  clan_heal: { username: 'sample_other', heal: 12.5, health: 160.5, maxHealth: 240 },
  clan_object_healed: { id: 'object-1', newHealth: 310.5, heal: 10.5 },
  wild_pet_capture: { id: 'pet-2', progress: 45, diameter: 6.5, wantsFood: true, food: 4, ropes: ['sample_other', null, ''] },
  pet_inventory: { pets: [{ id: 'pet-3', type: 'owl', name: 'Hoot', element: 'wind', effectType: 'slow', effectRate: 7.5, baseEffect: [{ value: 2.5 }], growth: 33.5, isAdult: true }] },
  clan_turret_fire: { id: 'object-1', type: 'cannon', fromX: 1.5, fromY: 2.5, targetX: 3.5, targetY: 4.5, flightMs: 650, aoeRange: 1.75, rangeRadius: 7.5 },
  clan_turret_hit: { targetUsername: 'sample_other', id: 'object-1', type: 'cannon', damage: 22.5, isCrit: true, health: 130.5, maxHealth: 240 },
  clan_storage_list: {
    objectId: 'object-3', slots: 30, used: 2,
    items: [{ id: 'stored-1', itemId: 'weapon_2', itemType: 'weapon', name: 'Sword', rarity: 'epic', iconUrl: 'icon', quantity: 2.9, evolved: 2, stats: lines(['Damage', 12]), activeSet: 3, outfitId: 'outfit-1', evoRarity: 'rare', donatedBy: 'Other' }],
  },
  clan_storage_result: { action: 'deposit', ok: true, code: 'ok', message: 'stored' },
  clan_storage_perm: { objectId: 'object-3', alwaysRank: 'leader', ranks: ['leader', '', null, 3], allRanks: ['leader', 'deputy', 'war_chief', 'member'], canEdit: true },
  clan_level_state: { clanId: 'clan-1', level: 3, stones: [20, 3.5, 7], perLevel: 25, maxLevel: 4, dailyMerit: 15 },
  clan_level_result: { op: 'deposit', success: true, message: '', tier: 2, stacks },
  clan_upkeep_state: {
    clanId: 'clan-1', material: 410, wood: 150, iron: 60, pendingMaterial: 11, pendingWood: 12, pendingIron: 13, needMaterial: 20.5, needWood: 10.25, needIron: 5.75, stackMaterial: 501, stackWood: 201, stackIron: 101,
    decayAt: FUTURE, active: true,
  },
  clan_zone_upkeep: { clanId: 'clan-1', decayAt: FUTURE },
  clan_build_catalog: { buildMode: true, canBuild: true, nextToggleAt: FUTURE, buildings: [{ type: 'turret', requirements: [{ itemType: 'wood', quantity: 40 }, { itemType: 'iron', quantity: 15 }] }, { requirements: [] }] },
  clan_cost_quote: { action: 'upgrade', ok: true, code: 'ok', message: 'msg.cost', messageArgs: ['Iron', null, 3], objectId: 'object-1', objectType: 'turret', level: 4, canAfford: true, lines: [{ itemType: 'iron', quantity: 15, have: 60 }] },
  clan_build_mode: { clanId: 'clan-1', buildMode: true, nextToggleAt: FUTURE },
  clan_zone_shield: { clanId: 'clan-1', until: FUTURE },
  clan_pet_list: { pets: [{ id: '' }, pet, 7] },
  clan_pet_spawned: { id: 'pet-4', type: 'cat' },
  clan_pet_despawned: { id: 'pet-4' },
  clan_pet_died: { id: 'pet-1', killerUsername: 'sample_third' },
  clan_pet_positions_batch: { updates: [{ id: 'pet-1', x: 4.5, y: 5.5, state: 'move', dirX: 0.6, dirY: 0.8 }, { x: 1 }] },
  clan_pet_attack_start: { id: 'pet-1', targetUsername: 'sample_other', targetPetId: 'pet-9', dirX: 0.6, dirY: -0.8, attackInterval: 1.75 },
  clan_pet_attack_stop: { id: 'pet-1' },
  clan_pet_attack_hit: {
    id: 'pet-1', targetUsername: 'sample_other', targetPetId: '', damage: 9.5, isCrit: 1, reflectDamage: 1.5, lifestealHeal: 2.5, health: 72.5, maxHealth: 90, targetHealth: 120.5, targetMaxHealth: 240, dirX: 0.6, dirY: -0.8,
  },
  clan_pet_damaged: { id: 'pet-1', newHealth: 60.5, damage: 12.5, isCrit: true, attackerUsername: 'sample_other', lifestealHeal: 3.5, reflectDamage: 0.5 },
  clan_pet_result: { action: 'feed', ok: true, code: 'ok', message: 'fed' },
  clan_pet_updated: { ...pet, name: 'Rusty II' },
  clan_pet_healed: { id: 'pet-1', newHealth: 75.5, maxHealth: 90, heal: 15.5 },
  clan_pet_hp_batch: { items: [{ id: 'pet-1', hp: 77.5, max: 90 }, { hp: 1 }] },
  mb_state: {
    home: 'Practice', sched, base: [{ k: 'Health', v: 500 }],
    pits: [{
      key: 'west', phase: 'fight', fightId: 'fight-1', startAt: PAST, a: fighter('entry-1'), b: fighter('entry-2', { maxHp: 0, speed: 0.05, cycleMs: 20, evo: 5 }), endMs: 9000, winner: 1, ko: true, contactMs: 800,
      ev: [900, 0, 25, 1, 0, 0, 500, 475, 1500, 1, 30, 0, 3.5, 4.5, 470, 472, 'x'], pathA: [1, 2, 3, 4, 5], pathB: [9, 8, 7, 6],
    }, {}],
  },
  mb_list: {
    home: 'Practice', sched, entries: [{ id: 'entry-1', tenant: 'practice', server: 'Practice', owner: 'Other', type: 'horse', status: 'waiting', tier: 1, lines: 4, wins: 6, losses: 2 }],
    fights: [{ pit: 'west', a: 'entry-1', b: 'entry-2', startAt: PAST, endAt: FUTURE }], upcoming: [{ a: 'entry-3' }],
  },
  mb_npc: { sched, meritToWar: 7, available: true, registered: true, entryId: 'entry-1', mountId: 'mount-1', status: 'waiting', wins: 6, losses: 2, ahead: 3, cap: 12, keys: ['Speed', null, 'Armor'] },
  mb_register_result: { ok: true },
  mb_claim_result: { ok: true },
  mb_withdraw_result: { ok: false },
  mb_convert_result: {},
};
