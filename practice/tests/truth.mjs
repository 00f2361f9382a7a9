// What a client shows of the world and of its player's things, compared with what is true.
//
// Figures are shown a little behind, so a place may be off by a few steps: what matters is that nobody is missing,
// left over, or somewhere else altogether.
import { clansOn, findBuilding } from '../clans/clanLand.mjs';
import { clanOf } from '../clans/clans.mjs';
import { distance } from '../fights/combat.mjs';
import { isVisible } from '../crafts/smithy.mjs';

const STEPS = 4;  // units between a figure and where it is shown
const EATEN = 5;  // pieces of upkeep that the land has used since its clan was told
const NEAR = 15;  // farther away the server leaves monsters' places to the imagination

function compareNames(kind, shown, real, faults) {
  for (const name of Object.keys(shown)) if (!real.has(name)) faults.push(`${kind} ${name} is not there`);
  for (const name of real.keys()) if (!(name in shown)) faults.push(`${kind} ${name} is not shown`);
}

function compareUnit(name, shown, real, faults) {
  if (distance(shown, real) > STEPS) {
    faults.push(`${name} stands at ${real.x.toFixed(1)}, ${real.y.toFixed(1)}, not ${shown.x.toFixed(1)}, ${shown.y.toFixed(1)}`);
  }
  if (Math.abs(shown.health - real.health) > 0.5) faults.push(`${name} has ${real.health} of health, not ${shown.health}`);
  if (shown.isDead !== real.health <= 0) faults.push(`${name} is ${shown.isDead ? 'alive' : 'dead'}`);
}

function placeOf({ isEquipped, isSelected, mount, itemType }) {
  if (isEquipped) return 'worn';
  if (isSelected) return 'quickBar';
  return mount || itemType === 'egg' ? 'mountPage' : 'itemPage';
}

function compareItem(id, shown, { itemType, evolved, quantity, stats }, faults) {
  const lines = stats.filter(isVisible).map(({ key, value }) => `${key} ${Math.round(value)}`).join(', ');
  const countRefine = stats.find((line) => !isVisible(line))?.value ?? 0;
  if (shown.quantity !== quantity) faults.push(`there are ${quantity} of ${itemType} ${id}, not ${shown.quantity}`);
  if (shown.evolved !== evolved) faults.push(`${itemType} ${id} is a ${evolved}, not a ${shown.evolved}`);
  if (shown.lines !== lines) faults.push(`${itemType} ${id} has the lines "${lines}", not "${shown.lines}"`);
  if (shown.countRefine !== countRefine) faults.push(`${itemType} ${id} was refined ${countRefine} times, not ${shown.countRefine}`);
}

function compareMount(id, shown, { mount, arenaEntryId, arenaPoints, ext_effect }, faults) {
  const arena = [arenaEntryId, arenaPoints, ext_effect.length].join(' ');
  if (shown.arena !== arena) faults.push(`${mount.type} ${id} has entry, points and lines "${arena}", not "${shown.arena}"`);
}

function compareBag(shown, { items, mounts }, faults) {
  for (const [place, things] of Object.entries(shown)) {
    const real = new Map([...items, ...mounts].filter((thing) => placeOf(thing) === place).map((thing) => [thing.id, thing]));
    compareNames(`${place}:`, things, real, faults);
    for (const [id, thing] of real) {
      if (!things[id]) continue;
      if (thing.mount) compareMount(id, things[id], thing, faults);
      else compareItem(id, things[id], thing, faults);
      if (things[id].isListed !== thing.isMarketListed) faults.push(`${id} is ${thing.isMarketListed ? '' : 'not '}for sale`);
    }
  }
}

function compareQuests(shown, { quests: { quests }, questPoints }, faults) {
  if (shown.quest_point !== questPoints) faults.push(`there are ${questPoints} quest points, not ${shown.quest_point}`);
  compareNames('quest', shown.quests, new Map(quests.map((quest) => [quest.id, quest])), faults);
  for (const { id, kind, progress } of quests) {
    if (id in shown.quests && shown.quests[id] !== progress) faults.push(`${kind} is at ${progress}, not ${shown.quests[id]}`);
  }
}

function compareHow(kind, shown, real, faults) {
  compareNames(kind, shown, real, faults);
  for (const [id, how] of real) if (id in shown && shown[id] !== how) faults.push(`${kind} ${id} is "${how}", not "${shown[id]}"`);
}

function compareWardrobe(shown, { skins, outfits, avatar, backpacks }, faults) {
  const how = ({ isMarketListed, isActive }) => (isMarketListed ? 'for sale' : isActive ? 'active' : 'spare');
  const pieces = ({ helmetItemId, armorItemId, bootsItemId, weaponItemId, cloakItemId, mountId }) => (
    [helmetItemId, armorItemId, bootsItemId, weaponItemId, cloakItemId, mountId, ''].join(' '));
  compareNames('skin', shown.skins, new Map(skins.map((skin) => [skin.id, skin])), faults);
  compareHow('outfit', shown.outfits, new Map(outfits.map((outfit) => [outfit.id, how(outfit)])), faults);
  compareHow('loadout', shown.loadouts, new Map(backpacks.map((backpack) => [backpack.id, pieces(backpack)])), faults);
  if (shown.avatar !== (avatar?.outfitId ?? '')) faults.push(`the avatar is ${avatar?.outfitId}, not ${shown.avatar}`);
}

// Of a clan that was just founded only the name is known.
function compareClan(shown, clan, faults) {
  if (!shown) return;
  if (shown.name !== (clan?.name ?? '')) faults.push(`the clan is "${clan?.name ?? ''}", not "${shown.name}"`);
  compareHow('member', shown.ranks, new Map(clan?.members.map(({ username, rank }) => [username, rank])), faults);
}

function compareLand(shown, clans, faults) {
  const how = ({ type, level, state, skin }, { buildMode }) => [type, level, state, skin, buildMode ? 'build' : ''].join(' ');
  const real = clans.flatMap(({ zone }) => zone.objects.map((building) => [building, how(building, zone)]));
  const ways = Object.fromEntries(Object.entries(shown).map(([id, building]) => [id, building.how]));
  compareHow('building', ways, new Map(real.map(([{ id }, way]) => [id, way])), faults);
  for (const [{ id, type, health }] of real) {
    if (id in shown && Math.abs(shown[id].health - health) > 1) faults.push(`${type} ${id} has ${health} of health, not ${shown[id].health}`);
  }
}

function comparePets(shown, pets, faults) {
  const how = ({ type, growth, state, stance, carriedBy }) => [type, Math.round(growth), state, stance, carriedBy].join(' ');
  compareHow('pet', shown, new Map([...pets.values()].map((pet) => [pet.id, how(pet.describe())])), faults);
}

// Known while the panel of trade is open.
function compareDeals(shown, { deals }, faults) {
  if (shown) compareHow('deal', shown, new Map(Object.entries(deals.used).filter(([, count]) => count > 0)), faults);
}

// A client knows them once it has looked at the clan's hall.
function compareSupplies(shown, clan, faults) {
  if (!shown || !clan) return;
  if (String(shown.stones) !== String(clan.stones)) faults.push(`the clan has the stones ${clan.stones}, not ${shown.stones}`);
  for (const type of ['material', 'wood', 'iron']) {
    const eaten = shown[type] - clan.upkeep[type];
    if (eaten < 0 || eaten > EATEN) faults.push(`the clan has ${clan.upkeep[type]} of ${type}, not ${shown[type]}`);
  }
}

// Known while the panel of one is open.
function compareStorehouse(shown, clan, faults) {
  if (!shown) return;
  const real = new Map(findBuilding(clan, shown.objectId)?.store?.items.map((item) => [item.id, item]));
  compareNames('stored', shown.things, real, faults);
  for (const [id, { itemType, quantity }] of real) {
    if (id in shown.things && shown.things[id] !== quantity) faults.push(`${quantity} of ${itemType} are stored, not ${shown.things[id]}`);
  }
}

function compareGarden(shown, clan, faults) {
  findBuilding(clan, shown?.objectId)?.garden?.plots.forEach(({ seed, yield: yld, wateredAt }, i) => {
    const plot = [seed, yld, wateredAt].join(' ');
    if (shown.plots[i] !== plot) faults.push(`plot ${i} holds ${plot}, not ${shown.plots[i]}`);
  });
}

// Every difference, in words.
export function findFaults(player, shown) {
  const { world, map, record } = player;
  const faults = [];
  if (shown.map !== map.id) return [`the map is ${map.id}, not ${shown.map}`];
  for (const key of ['level', 'gold', 'red_diamond', 'green_diamond']) {
    if (shown[key] !== record[key]) faults.push(`${key} is ${record[key]}, not ${shown[key]}`);
  }
  for (const key of ['maxHealth', 'atk', 'armor', 'speed']) {
    if (Math.abs(shown[key] - player.stats[key]) > 0.01) faults.push(`${key} is ${player.stats[key]}, not ${shown[key]}`);
  }
  compareBag(shown.bag, record, faults);
  compareQuests(shown, record, faults);
  compareClan(shown.clan, clanOf(player), faults);
  compareLand(shown.buildings, clansOn(world, map), faults);
  comparePets(shown.pets, map.pets, faults);
  compareDeals(shown.deals, record, faults);
  compareSupplies(shown.supplies, clanOf(player), faults);
  compareStorehouse(shown.storehouse, clanOf(player), faults);
  compareGarden(shown.garden, clanOf(player), faults);
  compareWardrobe(shown, record, faults);
  if (shown.hasSoup !== ((record.soup?.expireAt ?? 0) > Date.now())) faults.push(`${shown.hasSoup ? 'no' : 'a'} soup works`);
  if (shown.isFarming !== Boolean(player.autoFarm?.active)) faults.push(`it is ${shown.isFarming ? 'not ' : ''}farming by itself`);

  const players = new Map(world.on(map).map((other) => [other.username, other]));
  compareNames('player', shown.players, players, faults);
  for (const [name, real] of players) {
    const figure = shown.players[name];
    if (!figure) continue;
    compareUnit(name, figure, real, faults);
    if (figure.displayName !== real.record.displayName) faults.push(`${name} is called ${real.record.displayName}, not ${figure.displayName}`);
    if (figure.isShielded !== real.isShielded) faults.push(`${name} is ${real.isShielded ? '' : 'not '}shielded`);
    if (figure.isSafe !== Boolean(real.safezone)) faults.push(`${name} is ${real.safezone ? '' : 'not '}in a safe zone`);
    if (figure.isMounted !== real.record.mounts.some(({ isEquipped }) => isEquipped)) faults.push(`${name}'s mount is wrong`);
  }

  compareNames('on the ground:', shown.loot, map.loot, faults);
  compareNames('monster', shown.monsters, map.monsters, faults);
  for (const [id, real] of map.monsters) {
    if (shown.monsters[id] && distance(real, player) < NEAR) compareUnit(id, shown.monsters[id], real, faults);
  }
  // The client may remember tiles that it has left behind; they are told anew when it comes back.
  for (const [id, { object, chunk }] of map.tiles) {
    if (player.chunks.has(chunk) && (shown.tiles[id] ?? 0) !== object.health) {
      faults.push(`${id} has ${object.health} of health, not ${shown.tiles[id]}`);
    }
  }
  return faults;
}
