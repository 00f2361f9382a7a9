// What a clan does for its pets: feeds the young, revives the fallen, takes the grown along and settles those that its
// members have caught. How pets walk and fight is told in pets.mjs.
import { oneOf } from '../world/chance.mjs';
import { isOnLand, RIVALS } from './clanLand.mjs';
import { clanNamed, clanOf, logAsMember } from './clans.mjs';
import { distance } from '../fights/combat.mjs';
import * as data from '../world/data.mjs';
import { countSpare, newMount, sendItems, sendMounts, takeSpare } from '../things/items.mjs';
import { drawLine } from '../things/lines.mjs';
import { carrierOf, GROWN, healPet, isAdult, isHungry, maxHealthOf, newPet, PLACES } from './pets.mjs';

const MEAL = 25;              // percent of growing up
const HUNGRY_SECONDS = 10;    // after a meal
const DISHES = [4, 6, 9];     // what they like, by its tier
const EXTRA_LINES = ['Health', 'Damage', 'Armor'];
const STANCES = ['follow', 'neutral', 'aggressive'];

export const newClan = () => ({ pets: [] });
export const clanInfo = (world, { pets }) => ({ petCount: pets.length, petCapacity: PLACES });

// A clan that a test makes has a hungry young one, a grown one and one that has fallen.
export function clanGiven(world, { pets }) {
  if (pets.length > 0) return;
  const fallen = newPet('boar', { growth: GROWN, revivableAt: Date.now() });
  pets.push(newPet('fox'), newPet('tortoise', { growth: GROWN }), { ...fallen, health: maxHealthOf(fallen) * 0.05 });
}

export function populate(world, map) {
  const { pets } = map.id === RIVALS.map ? clanNamed(world, RIVALS.name) : {};
  if (pets?.length === 0) pets.push(newPet('boar', { growth: GROWN, stance: 'aggressive' }));
}

// What a member asks for: `why` says why not, `act` does it. Clients show nothing of the result; a notice tells of a refusal.
const care = (action, { why, act, line }) => (world, player, request) => {
  const clan = clanOf(player);
  const pet = clan?.pets.find(({ id, carrier }) => (request.petId ? id === request.petId : carrier === player.username));
  const code = pet ? why({ player, clan, pet, request }) : clan ? 'gone' : 'no_clan';
  if (code) player.notify(`clan.pet.${code}`);
  else {
    act({ world, player, clan, pet, request });
    world.store.changed();
    if (line) logAsMember(player, line, { pet: pet.type, ...line === 'pet_feed' && { adult: isAdult(pet) } });
  }
  player.send('clan_pet_result', { action, ok: !code, code: code ?? 'ok', message: '' });
};

export const answers = {
  clanPetFeedRequest: care('feed', {
    why: ({ player, pet }) => (isAdult(pet) ? 'grown' : !isHungry(pet) ? 'not_hungry' : countSpare(player, 'food', pet.hungryFood) === 0 ? 'no_food' : null),
    act({ world, player, pet }) {
      takeSpare(player, 'food', 1, pet.hungryFood);
      sendItems(player);
      const growth = Math.min(pet.growth + MEAL, GROWN);
      Object.assign(pet, { growth, feedCount: pet.feedCount + 1, hungryFood: oneOf(DISHES), hungryAt: Date.now() + HUNGRY_SECONDS * 1000 });
      if (isAdult(pet)) pet.extEffect.push(drawLine(oneOf(EXTRA_LINES)));
      healPet(world, player.map, pet, Infinity);
    },
    line: 'pet_feed',
  }),

  clanPetTakeRequest: care('take', {
    why({ player, clan, pet }) {
      if (!isAdult(pet)) return 'young';
      if (pet.revivableAt) return 'fallen';
      if (clan.pets.some(({ carrier }) => carrier === player.username)) return 'has_one';
      return carrierOf(player.world, clan, pet) ? 'away' : null;
    },
    act: ({ player, pet }) => Object.assign(pet, { carrier: player.username, stance: 'follow' }),
    line: 'pet_take',
  }),

  clanPetPutRequest: care('put', { why: () => null, act: ({ pet }) => Object.assign(pet, { carrier: '', stance: 'neutral' }), line: 'pet_return' }),

  clanPetStanceRequest: care('stance', {
    why: ({ request: { stance } }) => (STANCES.includes(stance) ? null : 'unknown'),
    act: ({ pet, request: { stance } }) => Object.assign(pet, { stance }),
  }),

  clanPetReviveRequest: care('revive', {
    why: ({ pet: { revivableAt } }) => (revivableAt === 0 ? 'alive' : revivableAt > Date.now() ? 'too_early' : null),
    act: ({ pet }) => Object.assign(pet, { revivableAt: 0, health: maxHealthOf(pet) }),
    line: 'pet_revive',
  }),

  // Out of the bag onto the clan's land.
  petReleaseRequest(world, player, { petId }) {
    const { mounts } = player.record;
    const clan = clanOf(player);
    const mount = mounts.find(({ id, isPet }) => id === petId && isPet);
    const isThere = clan?.zone?.mapId === player.map.id && isOnLand(clan.zone, player);
    const code = !mount ? 'gone' : !isThere ? 'not_here' : null;
    player.send('clan_pet_result', { action: 'release', ok: !code, code: code ?? 'ok', message: '' });
    if (code) return player.notify(`clan.pet.${code}`);
    mounts.splice(mounts.indexOf(mount), 1);
    clan.pets.push(newPet(mount.petType, {
      id: mount.id, element: mount.petElement, effectType: mount.petEffectType, effectRate: mount.petEffectRate, rarity: mount.petRarity, growth: mount.petGrowth,
    }));
    sendMounts(player);
    world.store.changed();
    logAsMember(player, 'pet_put', { pet: mount.petType });
  },
};

// A pet as it lies in the bag.
export function baggedPet(owner, pet) {
  const { type, element, effectType, effectRate, rarity, growth, baseEffect } = pet;
  return newMount(owner, type, {
    id: pet.id, mount: { id: type, name: data.titleOf(type), health: maxHealthOf(pet), speed: 0, type, stats: baseEffect }, ext_effect: [], isPet: true, allowBreed: false, arenaEligible: false,
    petType: type, petElement: element, petEffectType: effectType, petEffectRate: effectRate, petRarity: rarity, petGrowth: growth, petIsAdult: isAdult(pet),
  });
}

export const controls = {
  // {username, type, inBag?, ...}: a pet for the player's clan, or for his own bag, with any fields of its record.
  givePet(world, { username, type, inBag = false, ...fields }, player) {
    if (!data.clanPets.has(type)) throw new Error(`there is no pet "${type}"`);
    const pet = newPet(type, fields);
    if (inBag) player.record.mounts.push(baggedPet(username, pet));
    else clanOf(player).pets.push(pet);
    if (inBag) sendMounts(player);
    return { id: pet.id };
  },

  // {username, type, isWild?, ...}: the player stands before a pet of this type, of his clan or wild, and it gets any fields
  // of its record. Who has no clan finds any other's. Whichever pet stood beside it makes room.
  meetPet(world, { username, type, isWild = false, ...fields }, player) {
    const own = clanOf(player);
    const pet = [...player.map.pets.values()].find(({ record, clan }) => record.type === type && (isWild ? !clan : clan && (!own || clan === own)));
    if (!pet) throw new Error(`there is no "${type}" here`);
    Object.assign(pet.record, fields);
    const inwards = pet.x > pet.home.x ? -1 : 1;  // never beyond the fence
    for (const other of player.map.pets.values()) {
      if (distance(other, pet) > 8) continue;
      if (other !== pet && distance(other, pet) < 4) other.x = pet.x + 5 * inwards;
      other.stay(10);
    }
    player.moveTo(pet.x + 0.8 * inwards, pet.y);
    return { id: pet.id };
  },
};
