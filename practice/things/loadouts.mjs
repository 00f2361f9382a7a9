// Loadouts, "backpacks" in the protocol: what a player wears for one purpose, put on at once.
import crypto from 'node:crypto';
import { canWear, putOn, takeOff, wardrobeChanged } from './equipment.mjs';
import { sendItems, sendMounts } from './items.mjs';

const SLOTS = { helmet: 'helmetItemId', armor: 'armorItemId', cloak: 'cloakItemId', boots: 'bootsItemId', weapon: 'weaponItemId', mount: 'mountId' };
export const LOADOUTS_AT_MOST = 3;
const COOLDOWN_MS = 10_000;

export const newRecord = () => ({ backpacks: [] });

const sendLoadouts = (player) => player.send('backpack_list', {
  max: LOADOUTS_AT_MOST, cooldownMs: COOLDOWN_MS, backpacks: player.record.backpacks,
});

export const replay = [{ progress: 0.36, tell: sendLoadouts }];

// The first shows what is worn now.
export function addLoadout(player) {
  const { backpacks, items, mounts } = player.record;
  if (backpacks.length >= LOADOUTS_AT_MOST) return;
  const wornIn = (slot) => (slot === 'mount' ? mounts : items.filter(({ itemType }) => itemType === slot)).find(({ isEquipped }) => isEquipped);
  backpacks.push({
    id: crypto.randomUUID(), slotIndex: backpacks.length + 1,
    ...Object.fromEntries(Object.entries(SLOTS).map(([slot, key]) => [key, (backpacks.length === 0 && wornIn(slot)?.id) || ''])),
  });
  sendLoadouts(player);
}

// What a slot's id stands for, as long as it is there and can be worn.
function pieceFor({ record }, slot, id) {
  const thing = (slot === 'mount' ? record.mounts : record.items).find((one) => one.id === id);
  return canWear(thing) && (slot === 'mount' || thing.itemType === slot) ? thing : null;
}

const answerApply = (player, backpackId, success, changed, cooldownLeftMs) => (
  player.send('backpack_apply_result', { success, backpackId, changed, cooldownLeftMs }));

export const answers = {
  backpack_save(world, player, { backpackId, items }) {
    const backpack = player.record.backpacks.find(({ id }) => id === backpackId);
    if (backpack) {
      for (const [slot, key] of Object.entries(SLOTS)) backpack[key] = pieceFor(player, slot, items?.[slot])?.id ?? '';
    }
    world.store.changed();
    sendLoadouts(player);
  },

  // What it leaves out comes off.
  backpack_apply(world, player, { backpackId }) {
    const backpack = player.record.backpacks.find(({ id }) => id === backpackId);
    const coolingMs = (player.nextLoadoutAt ?? 0) - Date.now();
    if (!backpack || coolingMs > 0) return answerApply(player, backpackId, false, 0, Math.max(coolingMs, 0));
    player.nextLoadoutAt = Date.now() + COOLDOWN_MS;
    const wanted = new Set(Object.entries(SLOTS).map(([slot, key]) => pieceFor(player, slot, backpack[key])));
    const all = [...player.record.items, ...player.record.mounts];
    const [off, on] = [all.filter((one) => one.isEquipped && !wanted.has(one)), all.filter((one) => !one.isEquipped && wanted.has(one))];
    for (const thing of off) takeOff(player, thing);
    for (const thing of on) putOn(player, thing);
    wardrobeChanged(player);
    answerApply(player, backpackId, true, on.length, COOLDOWN_MS);
    sendItems(player);
    sendMounts(player);
  },
};

export const refusals = {
  backpack_save: sendLoadouts,
  backpack_apply: (player, { backpackId }) => answerApply(player, backpackId, false, 0, 0),
};
