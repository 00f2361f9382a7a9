// Wild pets on ropes. Whoever has weakened one may throw a rope at it, and others may compete for it: it goes with the one
// who has done most. On the way it wants to eat once.
import { oneOf } from '../world/chance.mjs';
import { baggedPet } from './clanPets.mjs';
import { clanOf } from './clans.mjs';
import { distance } from '../fights/combat.mjs';
import { countSpare, sendItems, sendMounts, takeSpare } from '../things/items.mjs';

const REACH = 5;              // units, of a throw
const DIAMETER = 11;          // of the circle round it; whoever leaves that loses his rope
const PULL = 4;               // percent a second, for each rope
const HUNGRY_AT = 50;         // percent
const MEAL = 30;              // percent
const PATIENCE_SECONDS = 10;  // then the rival feeds it, if there is one
const DISHES = [4];           // by tier: what newcomers have

const capturesOn = (map) => [...map.pets.values()].filter(({ capture }) => capture);
const heldBy = ({ username, map }) => capturesOn(map).find(({ capture }) => capture.shares.has(username));

function tell(world, { map, id, capture: { progress, shares, food } }) {
  world.tell(map, 'wild_pet_capture', {
    id, progress: Math.min(Math.floor(progress), 100), diameter: DIAMETER, ropes: [...shares.keys()], wantsFood: food !== null, food: food ?? -1,
  });
}

function begin(world, pet) {
  const away = (bot) => distance(bot.player, pet);
  const [rival] = world.bots.filter(({ player, recruits }) => player.map === pet.map && !player.isDead && !recruits).sort((one, other) => away(one) - away(other));
  rival?.meet({ x: pet.x + 2, y: pet.y + 0.5 });
  // `shares` tells what each player has done, in percent: who throws a rope is in it.
  pet.capture = { shares: new Map(), progress: 0, food: null, hasEaten: false, patientUntil: 0, nextAt: 0, rival: rival?.player };
}

function end(world, pet) {
  pet.capture.shares.clear();
  tell(world, pet);
  pet.capture = null;
}

function pull({ capture }, username, percent) {
  capture.progress += percent;
  if (capture.shares.has(username)) capture.shares.set(username, capture.shares.get(username) + percent);
}

function feed(pet, username) {
  Object.assign(pet.capture, { food: null, hasEaten: true });
  pull(pet, username, MEAL);
}

function dropThoseWhoLeft(world, { map, x, y, capture: { shares } }) {
  for (const username of shares.keys()) {
    const player = world.players.get(username);
    if (player?.map === map && !player.isDead && distance(player, { x, y }) <= DIAMETER / 2) continue;
    shares.delete(username);
    if (!player?.isDead) player?.notify('clan.pet.rope_lost');
  }
}

function win(world, pet) {
  const [first, ...others] = [...pet.capture.shares].sort(([, one], [, other]) => other - one).map(([username]) => world.players.get(username));
  end(world, pet);
  pet.leave();
  world.tell(pet.map, 'clan_pet_despawned', { id: pet.id });
  if (!first.isBot) first.record.mounts.push(baggedPet(first.username, pet.record));
  sendMounts(first);
  first.notify('clan.pet.caught');
  for (const other of others) other.notify('clan.pet.caught_by', first.record.displayName);
  world.store.changed();
}

// Once a second.
function goOn(world, pet, now) {
  const { capture } = pet;
  const { rival, shares } = capture;
  dropThoseWhoLeft(world, pet);
  if (shares.size === 0) return end(world, pet);
  if (rival && !shares.has(rival.username) && distance(rival, pet) <= REACH) shares.set(rival.username, 0);
  if (capture.food !== null) {
    if (now >= capture.patientUntil) feed(pet, rival?.username);
  } else if (capture.progress >= HUNGRY_AT && !capture.hasEaten) {
    Object.assign(capture, { food: oneOf(DISHES), patientUntil: now + PATIENCE_SECONDS * 1000 });
  } else for (const username of shares.keys()) pull(pet, username, PULL);
  tell(world, pet);
  if (capture.progress >= 100) win(world, pet);
}

export function step(world, map, now) {
  for (const pet of capturesOn(map)) {
    if (now < pet.capture.nextAt) continue;
    pet.capture.nextAt = now + 1000;
    goOn(world, pet, now);
  }
}

export const answers = {
  // The nearest weak one is meant.
  wildPetRopeRequest(world, player) {
    const isCatchable = (pet) => pet.isWeak && distance(pet, player) <= REACH;
    const [pet] = [...player.map.pets.values()].filter(isCatchable).sort((one, other) => distance(one, player) - distance(other, player));
    if (player.isDead || heldBy(player)) return;
    if (!clanOf(player)) return player.notify('clan.pet.no_clan');
    if (!pet) return player.notify('clan.pet.none_weak');
    if (countSpare(player, 'rope') === 0) return player.notify('clan.pet.no_rope');
    takeSpare(player, 'rope', 1);
    sendItems(player);
    world.store.changed();
    if (!pet.capture) begin(world, pet);
    pet.capture.shares.set(player.username, 0);
    tell(world, pet);
  },

  wildPetUnropeRequest(world, player) {
    const pet = heldBy(player);
    if (!pet) return;
    pet.capture.shares.delete(player.username);
    if (pet.capture.shares.size === 0) end(world, pet);
    else tell(world, pet);
  },

  wildPetFeedRequest(world, player) {
    const pet = heldBy(player);
    if (!pet) return;
    const { food } = pet.capture;
    if (food === null) return player.notify('clan.pet.not_hungry');
    if (countSpare(player, 'food', food) === 0) return player.notify('clan.pet.no_food');
    takeSpare(player, 'food', 1, food);
    sendItems(player);
    world.store.changed();
    feed(pet, player.username);
    tell(world, pet);
  },
};
