// A line of each kind that activity logs know, with all that it can tell.
const stone = (e, q = 1) => ({ t: 'stone', e, q });
const wolf = { k: 'mount', t: 'wolf', e: 1 };
const outfit = { k: 'outfit', t: 'Ranger' };
const sword = { t: 'weapon', e: 2 };
const herbs = { t: 'herb', e: 1, q: 12 };
const seed = { t: 'seed', e: 7 };
const wood = { t: 'wood', q: 1200 };
const gold = { k: 'currency', t: 'gold', q: 1500 };
const clan = { clan: 'Rangers' };

const player = {
  arena_claim: { items: [wolf], stat: 'Armor' },
  arena_convert: { items: [wolf], merit: 3, gained: 15 },
  arena_lose: { items: [wolf], vs: 'Linh', server: 'Seaside', stat: 'Speed', dormant: true, out: true },
  arena_register: { items: [wolf] },
  arena_win: { items: [wolf], vs: 'Alder' },
  arena_withdraw: { items: [wolf] },
  baby_feed: { items: [wolf], boost: true, rd: 5 },
  baby_grow: { items: [wolf], boost: true, rd: 5, got: [{ k: 'stat', t: 'Health' }], lost: 1, adult: true },
  boss: { boss: 'forest_lord', rank: 1, items: [stone(3), { k: 'merit', t: 'war_merit', q: 20 }] },
  breed: { items: [wolf, wolf], mutated: true },
  clan_raid: { clan: '<b>Foes</b>', level: 4 },
  clan_stone_deposit: { ...clan, items: [stone(1, 3)] },
  clan_stone_withdraw: { ...clan, items: [stone(1)] },
  clan_upkeep_deposit: { ...clan, items: [wood] },
  clan_upkeep_withdraw: { ...clan, items: [wood] },
  cook: { items: [{ t: 'soup', e: 2 }] },
  craft: { items: [sword] },
  death: { by: 'ember_dragon', lost: [gold] },
  garden_harvest: { items: [herbs, seed] },
  garden_remove: { items: [seed] },
  garden_sow: { items: [seed] },
  kill: { name: 'Linh', gold: 1500, merit: 3 },
  loot: { items: [stone(0), { k: 'skin', t: 'cloak', e: 2 }] },
  market_buy: { items: [outfit], price: 80 },
  market_cancel: { items: [stone(2)] },
  market_expired: { items: [wolf] },
  market_list: { items: [stone(4)], price: 20, fee: 1 },
  market_sold: { items: [stone(4)], received: 20 },
  npc_trade: { items: [{ t: 'rune' }] },
  npc_trade_reset: { cost: 2 },
  potion_extract: { used: [herbs], hp: 240, gold: 3000 },
  potion_use: { hp: 240, heal: 90 },
  quest_claim: { point: 50 },
  quest_done: { done: 3, total: 10 },
  rename: { from: 'Anna', to: 'Ann' },
  season_start: { gold: 500, locked: 2 },
  seed_clone: { success: true, items: [seed], used: [stone(1)], gold: 3000 },
  sell: { items: [sword], received: [gold] },
  shop_buy: { items: [{ t: 'food', e: 4, q: 5 }], price: 40 },
  stone_combine: { success: true, used: [stone(1, 5)], items: [stone(2)], gold: 300 },
  stone_decompose_mount: { used: [wolf], gold: 3000 },
  stone_decompose_outfit: { used: [outfit], items: [stone(2)], gold: 3000 },
  stone_enhance: { items: [sword], stat: 'Damage', from: 12, to: 17.25, used: [stone(3)], gold: 3000 },
  stone_harvest_on: {},
  stone_split: { used: [stone(2)], items: [stone(1, 3)], gold: 3000 },
  topup: { rd: 500 },
};

const ann = { actor: 'Ann' };
const both = { ...ann, target: 'Linh' };
const storage = { ...ann, building: 'storage' };
const pet = { ...ann, pet: 'fox' };

const clanLines = {
  build_mode: { ...ann, on: true },
  building_build: { ...storage, cost: [wood, stone(1)], storage: [wood] },
  building_decayed: storage,
  building_delete: storage,
  building_destroyed: { building: 'main', enemy: 'Foes', hours: 24, main: true },
  building_repair: { ...storage, cost: [wood] },
  building_skin: { ...storage, skin: 'frost' },
  building_upgrade: { ...storage, level: 3, cost: [wood] },
  clan_create: ann,
  clan_daily_merit: { level: 3, merit: 30 },
  clan_level_up: { ...ann, level: 4 },
  garden_cross: { ...ann, seed: 7 },
  leader_transfer: both,
  level_stone_deposit: { ...ann, items: [stone(1, 3)] },
  level_stone_withdraw: { ...ann, items: [stone(1)] },
  main_raided: { enemy: 'Foes', level: 3, merit: 12, dropped: true, upkeep: true },
  member_invite: both,
  member_join: ann,
  member_kick: both,
  member_leave: ann,
  pet_feed: { ...pet, adult: true },
  pet_killed: { pet: 'fox', enemy: 'Foes' },
  pet_preyed: pet,
  pet_put: pet,
  pet_return: pet,
  pet_revive: pet,
  pet_starved: pet,
  pet_take: pet,
  rank_change: { ...both, rank: 'deputy', up: true },
  storage_deposit: { ...ann, items: [wood] },
  storage_perm: { ...ann, rank: 'member', allowed: true },
  storage_withdraw: { ...ann, items: [wood] },
  upkeep_deposit: { ...ann, items: [wood] },
  upkeep_lost: { level: 1 },
  upkeep_restored: {},
  upkeep_unpaid: { hours: 12 },
  upkeep_withdraw: { ...ann, items: [wood] },
  zone_create: { ...ann, cost: [wood] },
  zone_delete: { ...ann, level: 2 },
  zone_expand: { ...ann, size: 24, cost: [wood] },
  zone_lost: { level: 2 },
};

export const samplesOfLines = { player, clan: clanLines };
