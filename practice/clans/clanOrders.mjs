// What clans pay for: founding and enlarging their land, buildings, upgrades and repairs. The price is taken from the bag
// of whoever orders it, who may ask for it before.
import { clanOf, logAsMember } from './clans.mjs';
import {
  addBuilding, beforeDoor, describeBuilding, DOORSTEP, expand, findBuilding, firstSquare, found, hallOf, isOnLand, largerSquare, mapOf, mayBuild,
  removeBuilding, restoreBuilding, roomFor, showZone, statsOf, stepsOf, whyNotHere,
} from './clanLand.mjs';
import * as data from '../world/data.mjs';
import { stop as stopFarming } from '../fights/autofarm.mjs';
import { countSpare, sendItems, takeSpare } from '../things/items.mjs';
import { drawTier, RARITIES } from '../things/lines.mjs';
import { giveLoot } from '../things/loot.mjs';

const HIGHEST_LEVEL = 10;
const EXPANSION = [{ itemType: 'wood', quantity: 40 }, { itemType: 'material', quantity: 40 }];
const REPAIR_SHARE = 0.25;
const STRONGER = [5, 8, 12, 16, 20];  // percent that an upgrade brings, by its rarity

const times = (price, factor) => price.map(({ itemType, quantity }) => ({ itemType, quantity: Math.ceil(quantity * factor) }));
const priceOf = (type) => data.clanBuildings.get(type).requirements;

function whyNotBuild(player, clan) {
  if (!clan?.zone) return 'none';
  if (!mayBuild(player)) return 'rank';
  return clan.zone.buildMode ? null : 'no_build_mode';
}

// Each says why not, as `refusal`, or what it costs and what is done then. `level` is the one that a question names.
const orders = {
  create_zone({ world, player, clan }) {
    const square = firstSquare(player);
    const refusal = !clan ? 'no_clan' : clan.zone ? 'has_land' : !mayBuild(player) ? 'rank' : whyNotHere(world, player.map, clan, square);
    return {
      refusal, price: priceOf('main'), line: ['zone_create'],
      carryOut() {
        found(world, player.map, clan, square);
        const { x, y } = beforeDoor(hallOf(clan.zone));  // it rose where he stood
        player.moveTo(x, y);
      },
    };
  },

  expand_zone({ world, player, clan }) {
    const refusal = whyNotBuild(player, clan);
    if (refusal) return { refusal };
    const square = largerSquare(clan.zone);
    if (!square) return { refusal: 'largest' };
    const level = stepsOf(square);
    return {
      refusal: whyNotHere(world, mapOf(world, clan), clan, square), level, price: times(EXPANSION, level),
      line: ['zone_expand', { size: square.size }], carryOut: () => expand(world, clan, square),
    };
  },

  build({ world, player, clan, type }) {
    const refusal = whyNotBuild(player, clan);
    if (refusal) return { refusal };
    if (!data.clanBuildings.get(type)?.buildable) return { refusal: 'unknown' };
    if (player.map !== mapOf(world, clan) || !isOnLand(clan.zone, player)) return { refusal: 'outside' };
    const spot = roomFor(clan, type, { x: player.x, y: player.y + DOORSTEP });  // behind the builder
    return {
      refusal: spot ? null : 'no_room', price: priceOf(type), line: ['building_build', { building: type }],
      carryOut() {
        const building = addBuilding(clan, type, spot, { justBuilt: true });
        world.tell(player.map, 'clan_object_added', { clanId: clan.id, object: describeBuilding(building) });
      },
    };
  },

  upgrade({ world, player, clan, building }) {
    const refusal = whyNotBuild(player, clan) ?? (!building ? 'gone' : building.state === 'collapsed' ? 'collapsed' : null);
    if (refusal) return { refusal };
    if (building.level >= HIGHEST_LEVEL) return { refusal: 'highest' };
    const level = building.level + 1;
    return {
      level, price: times(priceOf(building.type), building.level / 2), line: ['building_upgrade', { building: building.type, level }],
      carryOut() {
        const tier = drawTier();
        const before = statsOf(building).maxHealth;
        Object.assign(building, { level, rarity: RARITIES[tier], upgradeRate: building.upgradeRate + STRONGER[tier] });
        building.health += statsOf(building).maxHealth - before;
        world.tell(mapOf(world, clan), 'clan_object_upgraded', { object: describeBuilding(building) });
        if (building.type === 'main') showZone(world, clan);  // its ground may look better now
      },
    };
  },

  repair({ world, player, clan, building }) {
    const refusal = whyNotBuild(player, clan) ?? (!building ? 'gone' : building.state === 'collapsed' ? null : 'whole');
    if (refusal) return { refusal };
    const { type, level } = building;
    return {
      level, price: times(priceOf(type), REPAIR_SHARE * level), line: ['building_repair', { building: type }],
      carryOut: () => restoreBuilding(world, clan, building),
    };
  },
};

const QUOTED = ['create_zone', 'expand_zone', 'upgrade', 'repair'];

function prepare(action, player, { objectId, type }) {
  const clan = clanOf(player);
  return orders[action]({ world: player.world, player, clan, type, building: findBuilding(clan, objectId) });
}

const tellRefusal = (player, code, ...args) => player.notify(code === 'not_enough' ? 'msg.clan_zone.not_enough' : `clan.zone.${code}`, ...args);

const order = (action, { refuse = tellRefusal, accept = () => {} } = {}) => (world, player, request) => {
  const { refusal, level, price, line: [type, about] = [], carryOut } = prepare(action, player, request);
  if (refusal) return refuse(player, refusal);
  // What he saw, another may have paid a moment before him.
  const { quoted } = player;
  player.quoted = null;
  if (quoted?.action === action && quoted.level !== level) return refuse(player, 'changed');
  const missing = price.find(({ itemType, quantity }) => countSpare(player, itemType) < quantity);
  if (missing) return refuse(player, 'not_enough', missing.itemType);
  for (const { itemType, quantity } of price) takeSpare(player, itemType, quantity);
  sendItems(player);
  carryOut();
  const cost = price.map(({ itemType, quantity }) => ({ t: itemType, q: quantity }));
  logAsMember(player, type, { ...about, cost });
  accept(player);
};

const tellFounder = (ok) => (player, code = 'created') => player.send('clanzone_result', { action: 'create', ok, code, message: '' });

export const answers = {
  clanCostQuoteRequest(world, player, { action, objectId = '' }) {
    if (!QUOTED.includes(action)) return;
    if (action === 'create_zone') stopFarming(player);  // the hall rises where he stands
    const { refusal, level, price = [] } = prepare(action, player, { objectId });
    player.quoted = { action, level };
    const lines = price.map((need) => ({ ...need, have: countSpare(player, need.itemType) }));
    player.send('clan_cost_quote', {
      action, ok: !refusal, code: refusal ?? 'ok', message: refusal ? `clan.zone.${refusal}` : '', messageArgs: [],
      objectId, objectType: findBuilding(clanOf(player), objectId)?.type ?? '', level: level ?? 1, canAfford: lines.every(({ quantity, have }) => have >= quantity), lines,
    });
  },

  clanBuildCatalogRequest(world, player) {
    stopFarming(player);
    const clan = clanOf(player);
    player.send('clan_build_catalog', {
      buildMode: clan?.zone?.buildMode ?? false, canBuild: !whyNotBuild(player, clan), nextToggleAt: clan?.zone?.buildModeNextToggleAt ?? 0,
      buildings: [...data.clanBuildings.values()].filter(({ buildable }) => buildable).map(({ type, requirements }) => ({ type, requirements })),
    });
  },

  clanBuildZoneRequest: order('create_zone', { refuse: tellFounder(false), accept: tellFounder(true) }),
  clanExpandZoneStepRequest: order('expand_zone'),
  clanBuildObjectRequest: order('build'),
  clanUpgradeObjectRequest: order('upgrade'),
  clanRepairObjectRequest: order('repair'),

  // What still stands is safe from a slip of the finger, but for what was built just now: that gives back its price.
  clanDeleteObjectRequest(world, player, { objectId }) {
    const clan = clanOf(player);
    const building = findBuilding(clan, objectId);
    const refusal = whyNotBuild(player, clan) ?? (!building ? 'gone' : building.type === 'main' ? 'main_stays' : null);
    if (refusal) return tellRefusal(player, refusal);
    if (building.state !== 'collapsed' && !building.justBuilt) return tellRefusal(player, 'stands');
    removeBuilding(world, clan, building);
    const price = building.state === 'collapsed' ? [] : priceOf(building.type);
    giveLoot(player, price.map(({ itemType, quantity }) => ({ kind: 'item_drop', type: itemType, amount: quantity, evolved: 0 })));
    logAsMember(player, 'building_delete', { building: building.type });
  },
};
