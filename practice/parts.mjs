// The parts of the game. Each is a file or a few of its own and has a line here; their order means nothing.
// docs/writing.md tells what a part can bring.
export * as autofarm from './autofarm.mjs';
export * as babies from './babies.mjs';
export * as casts from './casts.mjs';
export * as clan from './clan.mjs';
export * as combat from './combat.mjs';
export * as days from './days.mjs';
export * as deals from './deals.mjs';
export * as equipment from './equipment.mjs';
export * as food from './food.mjs';
export * as gifts from './gifts.mjs';
export * as items from './items.mjs';
export * as kitchen from './kitchen.mjs';
export * as loadouts from './loadouts.mjs';
export * as loot from './loot.mjs';
export * as luck from './luck.mjs';
export * as monsters from './monsters.mjs';
export * as movement from './movement.mjs';
export * as quests from './quests.mjs';
export * as smithy from './smithy.mjs';
export * as social from './social.mjs';
export * as stones from './stones.mjs';
export * as tiles from './tiles.mjs';
export * as trade from './trade.mjs';
export * as wardrobe from './wardrobe.mjs';
export * as zones from './zones.mjs';
