// Babies: mounts that grow by the minute. In the second half of each stage they are hungry, and whoever is fed then is
// likelier to gain one of the lines that nobody knows before.
import { wholeBetween } from '../world/chance.mjs';
import { EVOLVE_RATES, newMount, sendMounts, takeFromBag } from '../things/items.mjs';
import { log, named } from '../world/logs.mjs';

const PHASE_SECONDS = 30;
const HUNGRY = 1;  // the phase
const BOOST_COST = 5;  // red diamonds
const UNKNOWN = -1;
const LINES = { Speed: [5, 12], Health: [20, 60], Armor: [3, 9] };  // one for each stage

// `growsAt` is for this server alone.
export const newBaby = (owner, type, fields) => newMount(owner, type, {
  is_baby: 1, stage_index: 1, stage_total: Object.keys(LINES).length, countdown_seconds: PHASE_SECONDS, growsAt: Date.now() + PHASE_SECONDS * 1000, allowBreed: false,
  isBred: true, baby_effect: Object.keys(LINES).map((key) => ({ key, value: UNKNOWN })), ...fields,
});

function endStage(player, baby) {
  const { world, record } = player;
  const line = baby.baby_effect[baby.stage_index - 1];
  const rate = baby.baby_quest?.fed ? EVOLVE_RATES.claimFed : EVOLVE_RATES.claimUnfed;
  if (line && Math.random() * 100 < rate) line.value = wholeBetween(...LINES[line.key]);
  Object.assign(baby, { phase: 0, baby_quest: null, stage_index: baby.stage_index + 1 });
  const hasGained = line && line.value !== UNKNOWN;
  log(world, record, 'baby_grow', {
    items: [named(baby)], got: hasGained ? [{ k: 'stat', t: line.key }] : [], lost: line && !hasGained ? 1 : 0, adult: baby.stage_index > baby.stage_total,
  });
  if (baby.stage_index <= baby.stage_total) return;
  const gained = baby.baby_effect.filter(({ value }) => value !== UNKNOWN);
  Object.assign(baby, {
    is_baby: 0, stage_index: 0, stage_total: 0, countdown_seconds: 0, allowBreed: true, isRaised: true,
    ext_effect: [...baby.ext_effect, ...gained], baby_effect: [],
  });
  sendMounts(player);
}

function grow(player, baby, now) {
  while (baby.is_baby && now >= baby.growsAt) {
    baby.growsAt += PHASE_SECONDS * 1000;
    if (baby.phase === HUNGRY) endStage(player, baby);
    else Object.assign(baby, { phase: HUNGRY, baby_quest: { required: ['Armor', 'Speed'], fed: false } });
  }
  if (baby.is_baby) baby.countdown_seconds = Math.ceil((baby.growsAt - now) / 1000);
}

const growAll = (player) => player.record.mounts.filter(({ is_baby }) => is_baby).forEach((baby) => grow(player, baby, Date.now()));

// Shortly before the mounts are listed, so that the list is true.
export const replay = [{ progress: 0.34, tell: growAll }];

export const step = (world, map) => world.on(map).forEach(growAll);

function find(player, id) {
  growAll(player);
  return player.record.mounts.find((mount) => mount.id === id);
}

const refuseFood = (player, { mountId }, message = 'refused', boosted = false) => (
  player.send('baby_feed_quest_result', { success: false, message, mountId, boosted }));

function feed(player, mountId, boosted, pay) {
  const baby = find(player, mountId);
  if (!baby?.is_baby || baby.phase !== HUNGRY || baby.baby_quest.fed) return refuseFood(player, { mountId }, 'baby_not_hungry', boosted);
  const { refusal, ...paid } = pay(baby);
  if (refusal) return refuseFood(player, { mountId }, refusal, boosted);
  baby.baby_quest.fed = true;
  log(player.world, player.record, 'baby_feed', { items: [named(baby)], boost: boosted, rd: boosted ? BOOST_COST : 0 });
  player.world.store.changed();
  player.send('baby_feed_quest_result', { success: true, message: '', mountId, boosted, ...paid });
}

export const answers = {
  baby_stage_checkupdate(world, player, { mountId }) {
    const mount = find(player, mountId);
    if (!mount) return player.send('baby_stage_update', { success: false, mountId });
    const { is_baby, stage_index, stage_total, phase, countdown_seconds, ext_effect, baby_effect, baby_quest, evo_effect, evo_rarity } = mount;
    player.send('baby_stage_update', {
      success: true, mountId, is_baby, stage_index, stage_total, phase, countdown_seconds, ext_effect, baby_effect, baby_quest, evo_effect, evo_rarity,
      mount: mount.mount,
    });
  },

  // It eats a soup that has all the lines it asks for.
  baby_feed_quest: (world, player, { mountId }) => feed(player, mountId, false, ({ baby_quest: { required } }) => {
    const soup = player.record.items.find(({ itemType, extEffects, isMarketListed }) => (
      itemType === 'soup' && !isMarketListed && required.every((key) => extEffects.some((line) => line.key === key))));
    if (!soup) return { refusal: 'baby_no_soup' };
    takeFromBag(player, soup);
    return { consumedItemId: soup.id, consumedItemDeleted: soup.quantity <= 0, consumedItemRemainingQty: soup.quantity };
  }),

  baby_feed_boost: (world, player, { mountId }) => feed(player, mountId, true, () => {
    if (player.record.red_diamond < BOOST_COST) return { refusal: 'baby_boost_not_enough_rd' };
    player.record.red_diamond -= BOOST_COST;
    return { newRedDiamond: player.record.red_diamond };
  }),
};

export const refusals = {
  baby_feed_quest: refuseFood,
  baby_feed_boost: (player, message) => refuseFood(player, message, 'refused', true),
  baby_stage_checkupdate: (player, { mountId }) => player.send('baby_stage_update', { success: false, mountId }),
};
