// Breeding: two mounts of one kind leave their owner for a baby that takes after both, or for twins.
import { newBaby } from './babies.mjs';
import * as data from '../world/data.mjs';
import { EVOLVE_RATES, newMount } from '../things/items.mjs';
import { log, named } from '../world/logs.mjs';

const SAME_TIER = { currency: 'green_diamond', price: 500 };
const CROSS_TIER = { currency: 'red_diamond', price: 20 };

function canBreed(father, mother) {
  const isFree = (mount) => mount && !mount.isPet && !mount.is_baby && !mount.isEquipped && !mount.isMarketListed && !mount.arenaEntryId;
  const lines = [father, mother].map((mount) => mount?.ext_effect.length);
  const { lineCap, mountLineCap } = EVOLVE_RATES;
  return isFree(father) && isFree(mother) && father.mount.type === mother.mount.type && father.gender !== mother.gender
    && lines[0] + lines[1] <= lineCap && (mountLineCap === 0 || Math.max(...lines) <= mountLineCap);
}

// Of each kind of line the best one.
function bestLines(lines) {
  const best = new Map();
  for (const { key, value } of lines) best.set(key, Math.max(value, best.get(key) ?? 0));
  return [...best].map(([key, value]) => ({ key, value }));
}

// As good as the better parent, with luck a tier better, as far as there are any.
function bear({ username }, father, mother, evolves) {
  const { type } = father.mount;
  const tier = Math.max(father.evolved, mother.evolved);
  const evolved = evolves && data.mounts.has(`${type}/${tier + 1}`) ? tier + 1 : tier;
  const inborn = newMount(username, type, { evolved }).ext_effect;
  return newBaby(username, type, { evolved, ext_effect: bestLines([...father.ext_effect, ...mother.ext_effect, ...inborn]) });
}

const refuse = (player, message) => player.send('breeding_result', { success: false, message, deletedMountIds: [] });

const happens = (percent) => Math.random() * 100 < percent;

export const answers = {
  breeding(world, player, { mountAId, mountBId }) {
    const { record } = player;
    const parents = [mountAId, mountBId].map((id) => record.mounts.find((mount) => mount.id === id));
    const [father, mother] = parents;
    if (!canBreed(father, mother)) return refuse(player, 'breed_unfit');
    const { currency, price } = father.evolved === mother.evolved ? SAME_TIER : CROSS_TIER;
    if (record[currency] < price) return refuse(player, `not_enough_${currency}`);

    const { evolves = happens(EVOLVE_RATES.breed), isTwin = happens(EVOLVE_RATES.twin), totals = true } = player.nextBirth ?? {};
    player.nextBirth = null;
    record[currency] -= price;
    const [babyMount, babyMountTwin] = Array.from({ length: isTwin ? 2 : 1 }, () => bear(player, father, mother, evolves));
    record.mounts = record.mounts.filter((mount) => !parents.includes(mount)).concat(babyMount, babyMountTwin ?? []);
    const babies = [babyMount, babyMountTwin].filter(Boolean);
    log(world, record, 'breed', { items: babies.map((baby) => named(baby)), mutated: babyMount.evolved > Math.max(father.evolved, mother.evolved) });
    player.send('breeding_result', {
      success: true, message: '', deletedMountIds: [mountAId, mountBId], babyMount, isTwin, babyMountTwin,
      ...(totals && { newGreenDiamond: record.green_diamond, newRedDiamond: record.red_diamond }),
    });
  },
};

export const refusals = { breeding: (player) => refuse(player, 'refused') };

export const controls = {
  // {username, evolves?, isTwin?, totals?}: how the player's next breeding ends, and whether its answer has the new totals.
  breeding(world, { username, ...birth }, player) {
    player.nextBirth = birth;
  },
};
