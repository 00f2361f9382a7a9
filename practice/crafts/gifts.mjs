// Gifts: what a code brings, and what tests want a player to have.
import { newBaby } from './babies.mjs';
import * as data from '../world/data.mjs';
import { canWear, putOn, wardrobeChanged } from '../things/equipment.mjs';
import { wearNextFinery } from '../things/finery.mjs';
import { FEMALE, MALE, newItem, newMount, sendItems, sendMounts } from '../things/items.mjs';
import { drawLine } from '../things/lines.mjs';
import { addLoadout } from '../things/loadouts.mjs';
import { giveLoot } from '../things/loot.mjs';
import { newOutfit, sendOutfits } from '../things/wardrobe.mjs';

const GIFT_CODES = {
  WELCOME: {
    rewards: [
      { kind: 'currency', key: 'gold', quantity: 500, evolved: 0 },
      { kind: 'currency', key: 'red_diamond', quantity: 50, evolved: 0 },
      { kind: 'item', key: 'weapon', quantity: 1, evolved: 3 },
    ],
  },
  FRIENDS: { rewards: [{ kind: 'mount', key: 'unicorn', quantity: 1, evolved: 0 }] },
  STABLE: {
    rewards: [
      { kind: 'mount_pair', key: 'wolf', quantity: 1, evolved: 0 },
      { kind: 'currency', key: 'green_diamond', quantity: 1500, evolved: 0 },
    ],
  },
  EVERYTHING: { rewards: [], message: 'giftcode_everything', give: giveEverything },
  WORKSHOPS: {
    rewards: [
      { kind: 'currency', key: 'gold', quantity: 200_000, evolved: 0 },
      { kind: 'currency', key: 'green_diamond', quantity: 500, evolved: 0 },
      { kind: 'currency', key: 'red_diamond', quantity: 2000, evolved: 0 },
    ],
    give: giveMaterials,
  },
  FINERY: { rewards: [], message: 'giftcode_finery', give: wearNextFinery, wearsOut: false },
};

export const newRecord = () => ({ usedCodes: [] });

const areMounts = ({ kind }) => kind === 'mount' || kind === 'mount_pair';

const newMounts = (owner, { kind, key, evolved }) => (
  kind === 'mount' ? [newMount(owner, key, { evolved })] : [FEMALE, MALE].map((gender) => newMount(owner, key, { evolved, gender })));

function giveMounts(player, ...mounts) {
  player.record.mounts.push(...mounts);
  player.world.store.changed();
  sendMounts(player);
}

// One of every kind, of what stacks more, a baby and two loadouts.
function giveEverything(player) {
  const items = [...data.items.values()].map(({ type, tiers, stackable, category }) => (
    { kind: 'item_drop', type, amount: stackable || category === 'food' ? 10 : 1, evolved: Math.min(tiers - 1, 3) }));
  giveLoot(player, items);
  for (const { type, tier } of data.mounts.values()) player.record.mounts.push(newMount(player.username, type, { evolved: tier }));
  giveMounts(player, newBaby(player.username, 'wolf'));
  addLoadout(player);
  addLoadout(player);
}

// Something to work with in every workshop: blanks and runes, a sword with two equal lines, single foods of one tier,
// outfits to wear and to spare, and a horse to part with.
function giveMaterials(player) {
  const { username, record } = player;
  const tiers = [0, 1, 2, 3, 4];
  record.items.push(
    ...['weapon', 'helmet', 'armor', 'cloak', 'boots'].map((type) => newItem(username, type)), ...Array.from({ length: 5 }, () => newItem(username, 'rune')),
    newItem(username, 'weapon', { evolved: 1, stats: [{ key: 'Damage', value: 12 }, { key: 'Damage', value: 7 }, { key: 'Critical', value: 4 }] }),
    ...Array.from({ length: 3 }, () => newItem(username, 'food', { evolved: 2 })),
    ...['stone', 'herb', 'seed'].flatMap((type) => tiers.map((evolved) => newItem(username, type, { evolved, quantity: 20 }))),
    ...['wood', 'iron', 'material', 'pumpkin'].map((type) => newItem(username, type, { quantity: 50 })), newItem(username, 'rope', { quantity: 10 }),
  );
  record.outfits.push(newOutfit(username, { isActive: true }), newOutfit(username), newOutfit(username));
  record.mounts.push(newMount(username, 'horse', { ext_effect: ['Speed', 'Health', 'Armor', 'Damage', 'Counter'].map(drawLine) }));
  sendItems(player);
  sendMounts(player);
  sendOutfits(player);
}

export const answers = {
  redeem_giftcode(world, player, { code }) {
    const name = String(code ?? '').trim().toUpperCase();
    const gift = Object.hasOwn(GIFT_CODES, name) ? GIFT_CODES[name] : null;
    const refuse = (message) => player.send('giftcode_result', { success: false, message, code: name, rewards: [] });
    if (!gift) return refuse('giftcode_invalid');
    if (player.record.usedCodes.includes(name)) return refuse('giftcode_used');
    const { rewards, message = '', give, wearsOut = true } = gift;
    if (wearsOut) player.record.usedCodes.push(name);
    player.send('giftcode_result', { success: true, message, code: name, rewards });
    give?.(player);
    for (const reward of rewards.filter(areMounts)) giveMounts(player, ...newMounts(player.username, reward));
    giveLoot(player, rewards.filter((reward) => !areMounts(reward)).map(({ kind, key, quantity, evolved }) => (
      { kind: kind === 'currency' ? 'currency' : 'item_drop', type: key, amount: quantity, evolved })));
  },
};

export const controls = {
  // {username, code}: what the code brings, as if the player had typed it.
  gift(world, { code }, player) {
    answers.redeem_giftcode(world, player, { code });
  },

  // {username, type, count?, ...}: so many items or mounts of a type, with any fields of the protocol. `isEquipped` puts
  // them on, `is_baby` makes them small.
  give(world, { username, type, count = 1, ...fields }, player) {
    const isMount = [...data.mounts.values()].some((mount) => mount.type === type);
    if (!isMount && !data.items.has(type)) throw new Error(`there is no item or mount "${type}"`);
    const make = isMount ? fields.is_baby ? newBaby : newMount : newItem;
    const things = Array.from({ length: count }, () => make(username, type, { ...fields, isEquipped: false }));
    player.record[isMount ? 'mounts' : 'items'].push(...things);
    if (fields.isEquipped && canWear(things[0])) {
      putOn(player, things[0]);
      wardrobeChanged(player);
    }
    world.store.changed();
    (isMount ? sendMounts : sendItems)(player);
    return { id: things[0].id };
  },
};
