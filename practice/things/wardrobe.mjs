// Skins, the outfits that are made of them, and the one that others see.
import crypto from 'node:crypto';
import { oneOf, wholeBetween } from '../world/chance.mjs';
import { wardrobeChanged } from './equipment.mjs';
import { drawTier, RARITIES, valueOfTier } from './lines.mjs';

const SLOTS = { helmet: 'Armor', armor: 'Health', cloak: 'Speed', weapon: 'Damage', boots: 'Speed' };  // and what each adds
const BEST_TIER = 5;

const ASSEMBLING_PRICE = 500;
const SKIN_WORTH = 50;
const OUTFIT_WORTH = 250;
const ACTIVE_AT_MOST = 3;

export const newRecord = () => ({ skins: [], outfits: [], avatar: null, hasWardrobe: false });

export function newOutfit(owner, fields) {
  const activeSet = wholeBetween(1, 4);
  const slots = Object.entries(SLOTS).map(([slotType, bonusStat]) => {
    const tier = drawTier();
    return { slotType, evolved: wholeBetween(1, BEST_TIER), bonusStat, bonusValue: valueOfTier(bonusStat, tier), activeSet, bonusRarity: RARITIES[tier] };
  });
  return {
    id: crypto.randomUUID(), playerId: owner, name: oneOf(['Ranger', 'Lantern', 'Harvest', 'Frost', 'Ember']),
    isDefault: false, isActive: false, isMarketListed: false, slots, ...fields,
  };
}

// Only a whole outfit that nobody wears can be given away.
export const isRecyclable = ({ isActive, isMarketListed, isDefault, slots }) => (
  !isActive && !isMarketListed && !isDefault && slots.length === Object.keys(SLOTS).length);

// By a box's key, the sets from which it has a piece.
export const BOX_SETS = { 'box-common': [1, 2], 'box-rare': [2, 3, 4], 'box-epic': [4, 5] };

const newSkin = (owner, skinType, boxKey) => (
  { id: crypto.randomUUID(), playerId: owner, skinType, evolved: oneOf(BOX_SETS[boxKey]), boxKey });

// The client takes a price from the purse by itself, unless it was told the new balance meanwhile. Tests want both.
export function tellPurseFirst({ world, username }) {
  if (world.tests.purseFirst !== username) return;
  world.tests.purseFirst = null;
  world.players.get(username).sendProfile();
}

export const controls = {
  // {username}: the next box or assembly tells the new balance before its answer.
  purseFirst(world, { username }) { world.tests.purseFirst = username; },
};

// What a box of skins holds.
export function openBox(player, boxKey) {
  const skin = newSkin(player.username, oneOf(Object.keys(SLOTS)), boxKey);
  player.record.skins.push(skin);
  return skin;
}

// What everybody begins with, also who was here before there were wardrobes: enough for an outfit, one to show and one to spare.
function fillWardrobe({ username, record, world }) {
  if (record.hasWardrobe) return;
  record.hasWardrobe = true;
  record.skins.push(...[...Object.keys(SLOTS), 'helmet', 'weapon'].map((type) => newSkin(username, type, 'box-common')));
  record.outfits.push(newOutfit(username, { name: 'Wanderer', isDefault: true, isActive: true }), newOutfit(username));
  world.store.changed();
}

export const sendSkins = (player) => player.send('player_skins', { skins: player.record.skins });
export const sendOutfits = (player) => player.send('player_outfits', { outfits: player.record.outfits });

function tellSkinsFirst(player) {
  fillWardrobe(player);
  sendSkins(player);
}

export const replay = [{ progress: 0.45, step: 'skins', tell: tellSkinsFirst }, { progress: 0.5, step: 'outfits', tell: sendOutfits }];

const refuseWith = (type) => (player, request, message = 'msg.refused') => player.send(type, { success: false, message });
const refuseAssembling = refuseWith('assemble_outfit_result');
const refuseAvatar = refuseWith('set_avatar_result');

// Clients say nothing of the others, so a notice does.
const refuseAloud = (type) => (player, request, message = 'msg.refused') => {
  refuseWith(type)(player, request, message);
  player.notify(message);
};
const refuseActivation = refuseAloud('active_outfit_result');
const refuseToggling = refuseAloud('toggle_outfit_result');
const refuseSkinSale = refuseAloud('sell_skin_result');
const refuseOutfitSale = refuseAloud('sell_outfit_result');

// One skin of each type, in any order.
function findSet({ record }, skinIds) {
  const skins = [skinIds].flat().map((id) => record.skins.find((skin) => skin.id === id));
  const isWhole = skins.length === Object.keys(SLOTS).length && Object.keys(SLOTS).every((type) => skins.some((skin) => skin?.skinType === type));
  return isWhole ? skins : null;
}

// Why it can't be made active; nothing when it can.
function hindrance({ record: { outfits } }, outfit) {
  if (!outfit || outfit.isMarketListed) return 'msg.refused';
  return outfits.filter(({ isActive }) => isActive).length >= ACTIVE_AT_MOST ? 'msg.outfit.active_limit' : null;
}

function sell(player, list, thing, worth) {
  list.splice(list.indexOf(thing), 1);
  player.record.green_diamond += worth;
  player.world.store.changed();
  return { success: true, priceAdded: worth, newTotal: player.record.green_diamond, message: '' };
}

export const answers = {
  load_player_skins: (world, player) => sendSkins(player),
  load_player_outfits: (world, player) => sendOutfits(player),
  load_player_avatar: (world, player) => player.send('player_avatar', { username: player.username, avatar: player.record.avatar }),

  assemble_outfit(world, player, request) {
    const { record, username } = player;
    const skins = findSet(player, request.skinIds);
    if (!skins) return refuseAssembling(player, request);
    if (record.green_diamond < ASSEMBLING_PRICE) return refuseAssembling(player, request, 'msg.not_enough_green_diamond');
    const outfit = newOutfit(username);
    for (const slot of outfit.slots) slot.evolved = skins.find(({ skinType }) => skinType === slot.slotType).evolved;
    record.green_diamond -= ASSEMBLING_PRICE;
    record.skins = record.skins.filter((skin) => !skins.includes(skin));
    record.outfits.push(outfit);
    world.store.changed();
    tellPurseFirst(player);
    player.send('assemble_outfit_result', { success: true, message: '', outfit });
  },

  active_outfit(world, player, request) {
    const outfit = player.record.outfits.find(({ id }) => id === request.outfitId);
    const refusal = hindrance(player, outfit);
    if (refusal) return refuseActivation(player, request, refusal);
    outfit.isActive = true;
    world.store.changed();
    player.send('active_outfit_result', { success: true, message: '', outfitId: outfit.id });
  },

  // An active one rests again.
  toggle_outfit_active(world, player, request) {
    const outfit = player.record.outfits.find(({ id }) => id === request.outfitId);
    const refusal = !outfit?.isActive && hindrance(player, outfit);
    if (refusal) return refuseToggling(player, request, refusal);
    outfit.isActive = !outfit.isActive;
    world.store.changed();
    player.send('toggle_outfit_result', { success: true, outfitId: outfit.id, isActive: outfit.isActive });
  },

  // It stays as it is when its outfit is sold.
  set_avatar(world, player, request) {
    const outfit = player.record.outfits.find(({ id, isActive }) => id === request.outfitId && isActive);
    if (!outfit) return refuseAvatar(player, request);
    const { id, name, slots } = outfit;
    player.record.avatar = { name, outfitId: id, slots: slots.map(({ slotType, evolved }) => ({ slotType, evolved })) };
    world.store.changed();
    player.send('set_avatar_result', { success: true, message: 'msg.outfit.avatar_set', avatar: player.record.avatar });
  },

  sell_skin(world, player, request) {
    const { skins } = player.record;
    const skin = skins.find(({ id }) => id === request.skinId);
    if (!skin) return refuseSkinSale(player, request);
    player.send('sell_skin_result', { skinId: skin.id, ...sell(player, skins, skin, SKIN_WORTH) });
  },

  sell_outfit(world, player, request) {
    const { outfits } = player.record;
    const outfit = outfits.find(({ id }) => id === request.outfitId);
    if (!outfit || outfit.isMarketListed) return refuseOutfitSale(player, request);
    player.send('sell_outfit_result', { outfitId: outfit.id, ...sell(player, outfits, outfit, OUTFIT_WORTH) });
    wardrobeChanged(player);
  },
};

export const refusals = {
  assemble_outfit: refuseAssembling, active_outfit: refuseActivation, set_avatar: refuseAvatar, sell_skin: refuseSkinSale, sell_outfit: refuseOutfitSale,
};
