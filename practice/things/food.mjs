// Soups make their eater stronger for a while. Potions heal, but drinking takes time, and a blow interrupts it.
import { takeFromBag } from './items.mjs';
import { log } from '../world/logs.mjs';

const SOUP_SECONDS = 300;
const HEALED_PER_SECOND = 100;

export const newRecord = () => ({ soup: null });  // the one that works, in the words of the protocol

const activeSoup = ({ record: { soup } }) => (soup?.expireAt > Date.now() ? soup : null);

export const stats = (player) => activeSoup(player)?.buffStats ?? [];
export const info = (player) => ({ activeSoup: activeSoup(player) });

const find = ({ record }, itemType, id) => record.items.find((item) => item.itemType === itemType && item.id === id && !item.isMarketListed);

function changed(player) {
  player.refreshStats();
  player.tellStats();
}

const refuseSoup = (player, { soupId }, message = 'refused') => player.send('eat_soup_result', { success: false, message, soupId });
const refusePotion = (player, { itemId }, message = 'refused') => player.send('potion_use_result', { success: false, message, itemId });

// One is used up at the end, if it is still there and its drinker hasn't become well by himself.
function heal(player, { potion, amount }) {
  player.drinking = null;
  if (find(player, 'potion', potion.id) !== potion) return refusePotion(player, { itemId: potion.id }, 'item_not_found');
  if (player.health === player.stats.maxHealth) return refusePotion(player, { itemId: potion.id }, 'health_full');
  takeFromBag(player, potion);
  const before = player.health;
  player.health += amount;
  log(player.world, player.record, 'potion_use', { hp: amount, heal: Math.round(player.health - before) });
  player.send('potion_use_result', {
    success: true, message: '', itemId: potion.id, amount, heal: player.health - before, health: player.health, maxHealth: player.stats.maxHealth,
  });
  player.showStats();
}

// Whoever is struck spills nothing, but has to begin again.
export function struck(player) {
  if (!player.drinking) return;
  player.send('potion_use_cancel', { itemId: player.drinking.potion.id, reason: 'potion_interrupted' });
  player.drinking = null;
}

export function step(world, map, now) {
  for (const player of world.on(map)) {
    if (player.isDead) player.drinking = null;
    if (player.drinking && now >= player.drinking.until) heal(player, player.drinking);
    if (player.record.soup && !activeSoup(player)) {
      player.record.soup = null;
      player.send('soup_expired', {});
      changed(player);
    }
  }
}

export const answers = {
  eat_soup(world, player, { soupId }) {
    const soup = find(player, 'soup', soupId);
    if (!soup) return refuseSoup(player, { soupId }, 'item_not_found');
    if (activeSoup(player)) return refuseSoup(player, { soupId }, 'soup_active');
    takeFromBag(player, soup);
    player.record.soup = {
      soupId, soupEvolved: soup.evolved, durationSeconds: SOUP_SECONDS, expireAt: Date.now() + SOUP_SECONDS * 1000, buffStats: soup.extEffects,
    };
    player.send('eat_soup_result', { success: true, message: '', ...player.record.soup });
    changed(player);
  },

  potion_use(world, player, { itemId }) {
    const potion = find(player, 'potion', itemId);
    if (!potion) return refusePotion(player, { itemId }, 'item_not_found');
    if (player.isDead || player.drinking) return refusePotion(player, { itemId }, player.isDead ? '' : 'potion_busy');
    if (player.health === player.stats.maxHealth) return refusePotion(player, { itemId }, 'health_full');
    const amount = potion.stats.find(({ key }) => key === 'HealHp')?.value ?? 0;
    const durationMs = (amount / HEALED_PER_SECOND) * 1000;
    player.drinking = { potion, amount, until: Date.now() + durationMs };
    player.send('potion_use_start', { itemId, amount, durationMs });
  },
};

export const refusals = { eat_soup: refuseSoup, potion_use: refusePotion };
