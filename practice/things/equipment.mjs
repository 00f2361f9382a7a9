// What is worn, ridden or at hand on the quick bar, and the stats that come of it.
import { isEquipment, sendItems, sendMounts } from './items.mjs';

const listOf = ({ record }, isMount) => (isMount ? record.mounts : record.items);
const find = (player, isMount, id) => listOf(player, isMount).find((thing) => thing.id === id);

// What is for sale or in the arena stays in the bag, and a baby carries nobody.
const isFree = (thing) => Boolean(thing) && !thing.isMarketListed && !thing.arenaEntryId && !thing.is_baby;

const isWorn = ({ isEquipped }) => isEquipped;

// The bonus from an outfit counts as long as its owner has that and wears enough pieces made after it.
export function stats({ record: { items, mounts, outfits } }) {
  const worn = items.filter(isWorn);
  const hasBonus = ({ outfitId, activeSet }) => (
    outfits.some(({ id }) => id === outfitId) && worn.filter((other) => other.outfitId === outfitId).length >= activeSet);
  return [
    ...worn.flatMap((item) => item.stats), ...worn.filter(hasBonus).flatMap((item) => item.evoStats),
    ...mounts.filter(isWorn).flatMap((mount) => mount.ext_effect),
  ];
}
export const shares = ({ record: { mounts } }) => mounts.filter(isWorn).flatMap((mount) => mount.evo_effect);

// How boards show a player: in his avatar, or as he is dressed while he has none.
export const avatarOf = ({ avatar, items }) => avatar ?? ({
  name: '', outfitId: '', slots: items.filter(isWorn).map(({ itemType, evolved }) => ({ slotType: itemType, evolved })),
});

// Players find it where they saw it last: behind all else in its new place, also after the next list.
function putLast(player, thing) {
  const list = listOf(player, Boolean(thing.mount));
  list.push(...list.splice(list.indexOf(thing), 1));
}

// What others hear when a piece or a mount is put on or taken off.
function tellEquip(player, thing, isMount, isEquip) {
  player.world.tell(player.map, 'remotePlayerEquip', {
    username: player.username, isMount, isEquip, type: isMount ? thing.mount.type : thing.itemType, evolved: thing.evolved,
    stats: isMount ? thing.ext_effect : thing.stats, evoStats: isMount ? thing.evo_effect : thing.evoStats,
    activeSet: thing.activeSet ?? 0, outfitId: thing.outfitId ?? '', owned: false,
    evoRarity: isMount ? thing.evo_rarity : thing.evoRarity,
  }, player);
}

export function takeOff(player, thing) {
  thing.isEquipped = false;
  putLast(player, thing);
  tellEquip(player, thing, Boolean(thing.mount), false);
}

export const canWear = (thing) => isFree(thing) && (Boolean(thing.mount) || isEquipment(thing.itemType));

// One piece for each place, one mount at a time: whatever was there comes off first.
export function putOn(player, thing) {
  const isMount = Boolean(thing.mount);
  const others = listOf(player, isMount).filter((other) => other !== thing && other.isEquipped && (isMount || other.itemType === thing.itemType));
  for (const other of others) takeOff(player, other);
  Object.assign(thing, { isEquipped: true, isSelected: false });
  tellEquip(player, thing, isMount, true);
}

export function wardrobeChanged(player) {
  player.refreshStats();
  player.tellStats();
}

// A refused client has changed its screen already. The list puts that right.
const refuse = (player, isMount) => (isMount ? sendMounts : sendItems)(player);

function equip(player, isMount, equipId, unEquipId) {
  const [thing, worn] = [find(player, isMount, equipId), find(player, isMount, unEquipId)];
  if (!canWear(thing)) return refuse(player, isMount);
  if (worn?.isEquipped) takeOff(player, worn);
  if (!thing.isEquipped) putOn(player, thing);
  wardrobeChanged(player);
}

function unequip(player, isMount, id) {
  const thing = find(player, isMount, id);
  if (!thing?.isEquipped) return refuse(player, isMount);
  takeOff(player, thing);
  wardrobeChanged(player);
}

function select(player, isMount, id, isSelected) {
  const thing = find(player, isMount, id);
  if (!thing || (isSelected && !isFree(thing))) return refuse(player, isMount);
  thing.isSelected = isSelected;
  putLast(player, thing);
  player.world.store.changed();
}

export const answers = {
  equip_item: (world, player, { equipItemId, unEquipItemId }) => equip(player, false, equipItemId, unEquipItemId),
  equip_mount: (world, player, { equipMountId, unEquipMountId }) => equip(player, true, equipMountId, unEquipMountId),
  unequip_item: (world, player, { id }) => unequip(player, false, id),
  unequip_mount: (world, player, { id }) => unequip(player, true, id),
  select_item: (world, player, { id }) => select(player, false, id, true),
  select_mount: (world, player, { id }) => select(player, true, id, true),
  unselect_item: (world, player, { id }) => select(player, false, id, false),
  unselect_mount: (world, player, { id }) => select(player, true, id, false),
};

export const refusals = {
  equip_item: sendItems, unequip_item: sendItems, select_item: sendItems, unselect_item: sendItems,
  equip_mount: sendMounts, unequip_mount: sendMounts, select_mount: sendMounts, unselect_mount: sendMounts,
};
