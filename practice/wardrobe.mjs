// Skins and outfits.
import crypto from 'node:crypto';
import { oneOf, wholeBetween } from './chance.mjs';
import { drawTier, RARITIES, valueOfTier } from './lines.mjs';

const SLOTS = { helmet: 'Armor', armor: 'Health', cloak: 'Speed', weapon: 'Damage', boots: 'Speed' };  // and what each adds
const BEST_TIER = 5;

export const newRecord = () => ({ skins: [], outfits: [] });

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

// What a box of skins holds.
export function openBox(player, boxKey) {
  const skin = { id: crypto.randomUUID(), playerId: player.username, skinType: oneOf(Object.keys(SLOTS)), evolved: oneOf(BOX_SETS[boxKey]), boxKey };
  player.record.skins.push(skin);
  return skin;
}

export const sendSkins = (player) => player.send('player_skins', { skins: player.record.skins });
export const sendOutfits = (player) => player.send('player_outfits', { outfits: player.record.outfits });

export const replay = [{ progress: 0.45, step: 'skins', tell: sendSkins }, { progress: 0.5, step: 'outfits', tell: sendOutfits }];

export const answers = {
  load_player_skins: (world, player) => sendSkins(player),
  load_player_outfits: (world, player) => sendOutfits(player),
};
