// Pets on the map: at home they stroll about, with whoever carries them they go along, and they fight as they are minded.
// What a clan's pets eat, and who orders them about, is told in clanPets.mjs; how wild ones are caught, in captures.mjs.
import crypto from 'node:crypto';
import { ask } from '../world/answers.mjs';
import { between, oneOf } from '../world/chance.mjs';
import { clansOn, isOnLand } from './clanLand.mjs';
import { clanOf, logOfClan } from './clans.mjs';
import { distance, hurt, isProtected, mayStrike, settleAttacker, strike } from '../fights/combat.mjs';
import * as data from '../world/data.mjs';
import { RARITIES, drawTier } from '../things/lines.mjs';
import { stepTowards } from '../world/movement.mjs';
import { dbIdOf } from '../world/player.mjs';
import { poison, stun } from '../fights/statusEffects.mjs';

export const GROWN = 100;
const HALF_GROWN = 50;            // as wild ones are that come later: who catches them feeds them at home
export const PLACES = 5;          // on a clan's land; whoever has none doesn't fight
const REVIVAL_SECONDS = 10;
export const WILD = ['fox', 'owl'];
const WILD_AWAY = 20, WILD_APART = 15;  // units from where newcomers arrive, and from each other
const WILD_RETURN_SECONDS = 60;
const WEAK = 0.3;                 // of its health: a rope holds a wild one
const WILD_TOUGHNESS = 0.04;      // of its health: a player's blow takes no more, so that there is time for a rope …
const SPARED = 0.01;              // … and of what a weak one has left: blades strike by themselves, and never kill it
const HEAL_SECONDS = 2, HEAL_SHARE = 0.05;  // of its health, while nobody fights it
const SORE_SECONDS = 6, WEAK_SECONDS = 60;  // after a blow it neither strolls nor heals yet
const AT_HEEL = 1.6, LOST = 14;   // units from whom it follows
const HIDING = { width: 4, height: 3.5 };  // units behind a building
const PATROL = 4;                 // units that it leaves its home or master for a fight
const STUN_SECONDS = 1;

// What is saved of a pet. Those of a clan are in its record.
export function newPet(type, fields = {}) {
  const { element, effectType, health, damage } = data.clanPets.get(type);
  const pet = {
    id: crypto.randomUUID(), type, element, effectType, effectRate: Math.round(between(5, 20)), rarity: RARITIES[drawTier()],
    baseEffect: [{ key: 'Health', value: health }, { key: 'Damage', value: damage }], extEffect: [],
    growth: 0, feedCount: 0, hungryFood: 4, hungryAt: 0, stance: 'neutral', carrier: '', revivableAt: 0, ...fields,
  };
  return { health: maxHealthOf(pet), ...pet };
}

export const isAdult = ({ growth }) => growth >= GROWN;
export const isHungry = (pet) => !isAdult(pet) && !pet.revivableAt && pet.hungryAt <= Date.now();

// The young have half of what they will have.
const grownShare = (pet) => (isAdult(pet) ? 1 : 0.5);
export const maxHealthOf = (pet) => data.clanPets.get(pet.type).health * grownShare(pet);

export function healPet(world, map, pet, most) {
  const heal = Math.min(most, maxHealthOf(pet) - pet.health);
  pet.health += heal;
  world.tell(map, 'clan_pet_healed', { id: pet.id, newHealth: pet.health, maxHealth: maxHealthOf(pet), heal });
}

// Left behind on another map, it is on its way to whom has it along: see stragglers.mjs.
export const isStraggling = ({ carrier, straggles }) => Boolean(carrier) && straggles?.until > Date.now();

// Whoever has it along; nobody, if he is away or has left the clan.
export const carrierOf = (world, clan, { carrier }) => {
  const player = world.players.get(carrier);
  return player && clanOf(player) === clan ? player : null;
};

class Pet {
  directionX = -1;
  directionY = 0;
  target = null;      // a player or another pet
  isStriking = false;
  strikeAt = 0;
  goal = null;        // where it is strolling
  restUntil = 0;
  stunnedUntil = 0;
  healAt = 0;
  capture = null;     // while players hold it on ropes
  beatenBy = new Set();  // players who have found a wild one weak
  told = {};          // what clients know: how it is, and where
  sample = null;      // what they are to hear with the next batches: where it is now …
  healed = null;      // … and how much health it has got back

  constructor(world, map, record, { clan = null, home = null }) {
    Object.assign(this, { world, map, record, clan, wildHome: home, id: record.id, row: data.clanPets.get(record.type) });
    Object.assign(this, this.master ?? this.#spotAtHome());
  }

  get master() {
    const player = this.clan && carrierOf(this.world, this.clan, this.record);
    return player && { x: player.x, y: player.y, player };
  }

  get home() {
    if (!this.clan) return this.wildHome;
    const { centerX: x, centerY: y, size } = this.clan.zone;
    return { x, y, radius: size / 2 - 1 };
  }

  get stats() {
    return { atk: this.row.damage * grownShare(this.record), armor: 0, accuracy: 0, critical: 5, lifeSteal: 0, counter: 0 };
  }

  get name() { return `pet.${this.record.type}.name`; }  // as each player reads it
  get isWeak() { return !this.clan && this.record.health <= maxHealthOf(this.record) * WEAK; }
  get isDowned() { return this.record.revivableAt > 0; }
  get isWaiting() { return Boolean(this.clan?.zone?.buildMode) && !this.master; }
  get place() { return this.clan ? this.clan.pets.indexOf(this.record) : -1; }
  get isOverflow() { return this.place >= PLACES; }
  get isPeaceful() { return Boolean(this.master) && this.record.stance === 'follow'; }
  get isFairGame() { return !this.isDowned && !this.isWaiting && !this.isPeaceful && !this.capture; }

  // In sight, if that can be: what stands behind a building isn't.
  #spotAtHome() {
    const { x, y, radius } = this.home;
    const buildings = this.clan?.zone?.objects ?? [];
    const isHidden = (spot) => buildings.some((one) => Math.abs(spot.x - one.x) < HIDING.width / 2 && spot.y > one.y && spot.y < one.y + HIDING.height);
    const spots = Array.from({ length: 8 }, () => this.map.clamp({ x: x + between(-radius, radius), y: y + between(-radius, radius) }));
    return spots.find((spot) => !isHidden(spot)) ?? spots[0];
  }

  // At home there is nobody to follow.
  #state() {
    const { record, clan, master, row } = this;
    const { stance, revivableAt } = record;
    return {
      id: this.id, type: record.type, clanId: clan?.id ?? '', clanName: clan?.name ?? '', isWild: !clan,
      maxHealth: maxHealthOf(record), speed: row.speed, atkSpeed: row.attackSpeed, element: record.element, rarity: record.rarity,
      effectType: record.effectType, effectRate: record.effectRate, baseEffect: record.baseEffect, extEffect: record.extEffect,
      growth: record.growth, isAdult: isAdult(record), isHungry: isHungry(record), hungryFood: isHungry(record) ? record.hungryFood : -1,
      feedCount: record.feedCount, carriedBy: master ? dbIdOf(record.carrier) : '', ownerName: master?.player.record.displayName ?? '',
      stance, effectiveStance: stance === 'follow' && !master ? 'neutral' : stance, slotIndex: this.place,
      state: this.isDowned ? 'dead_waiting' : 'alive', reviveAvailableAt: revivableAt, overflow: this.isOverflow, buildWaiting: this.isWaiting, remoteMap: false,
    };
  }

  describe() {
    return { ...this.#state(), x: this.x, y: this.y, health: this.record.health };
  }

  // ---- what it does

  step(now) {
    const { master } = this;
    if (this.isDowned || this.isWaiting || this.capture || now < this.stunnedUntil) {
      this.#letGo();
      this.goal = null;
    } else {
      if (this.target && !this.#mayFight(this.target)) this.#letGo();
      if (!this.target && this.record.stance === 'aggressive') this.target = this.#nearestFoe();
      if (this.target) this.#fight(now);
      else if (master) this.#follow(master);
      else this.#stroll(now);
    }
    this.#heal(now);
    this.#tell();
  }

  #mayFight(foe) {
    const anchor = this.master ?? this.home;
    if (this.isOverflow || this.isPeaceful || distance(foe, anchor) > (anchor.radius ?? 0) + PATROL) return false;
    if (foe instanceof Pet) return this.map.pets.get(foe.id) === foe && foe.clan !== this.clan && foe.isFairGame;
    return foe.map === this.map && this.world.players.get(foe.username) === foe && !foe.isDead && !isProtected(foe)
      && (!this.clan || (clanOf(foe) !== this.clan && this.map.rules.pvpEnabled));
  }

  #nearestFoe() {
    const people = this.world.on(this.map).filter((player) => !player.isArriving);
    const foes = [...people, ...this.map.pets.values()].filter((foe) => distance(foe, this) < this.row.detectionRange && this.#mayFight(foe));
    return foes.sort((one, other) => distance(one, this) - distance(other, this))[0] ?? null;
  }

  provoke(foe) {
    if (!this.target && this.#mayFight(foe)) this.target = foe;
  }

  #letGo() {
    if (this.isStriking) this.world.tell(this.map, 'clan_pet_attack_stop', { id: this.id });
    this.isStriking = false;
    this.target = null;
  }

  #nameOfTarget() {
    return this.target instanceof Pet ? { targetUsername: '', targetPetId: this.target.id } : { targetUsername: this.target.username, targetPetId: '' };
  }

  #fight(now) {
    const { target, row } = this;
    const attackInterval = 1 / row.attackSpeed;
    if (distance(this, target) > row.attackRange) {
      if (this.isStriking) this.world.tell(this.map, 'clan_pet_attack_stop', { id: this.id });
      this.isStriking = false;
      const side = Math.sign(this.x - target.x) || 1;
      stepTowards(this, { x: target.x + side * row.attackRange * 0.8, y: target.y }, row.speed * 1.5);
      return;
    }
    [this.directionX, this.directionY] = [target.x - this.x, target.y - this.y];
    const about = { id: this.id, ...this.#nameOfTarget(), dirX: this.directionX, dirY: this.directionY };
    if (!this.isStriking) {
      this.isStriking = true;
      this.strikeAt = now + attackInterval * 500;
      this.world.tell(this.map, 'clan_pet_attack_start', { ...about, attackInterval });
    } else if (now >= this.strikeAt) {
      this.strikeAt = now + attackInterval * 1000;
      this.#hit(target, about);
    }
  }

  #hit(target, about) {
    const { world, map, record } = this;
    const outcome = strike(this.stats, target.stats);
    const wounded = target instanceof Pet;
    if (wounded) target.lose(outcome.damage, this);
    world.tell(map, 'clan_pet_attack_hit', {
      ...about, ...outcome, health: record.health, maxHealth: maxHealthOf(record),
      targetHealth: wounded ? target.record.health : Math.max(target.health - outcome.damage, 0), targetMaxHealth: wounded ? maxHealthOf(target.record) : target.stats.maxHealth,
    });
    if (!wounded) hurt(target, outcome, { name: this.name });
    if (Math.random() * 100 < record.effectRate && this.#mayFight(target)) this.#showNature(target);
  }

  // What some of its blows do besides.
  #showNature(target) {
    const { record, map, world, stats: { atk } } = this;
    const wound = (hit) => (target instanceof Pet ? target.lose(hit.damage, this) : hurt(target, hit, { name: this.name }));
    if (record.effectType === 'stun') stun(target, STUN_SECONDS);
    else if (record.effectType === 'poison') poison(target, atk / 2, wound);
    else healPet(world, map, record, atk);
  }

  #follow({ x, y, player }) {
    const away = distance(this, player);
    if (away > LOST) Object.assign(this, { x, y });
    this.goal = away > AT_HEEL ? player : null;
    if (this.goal) stepTowards(this, player, Math.max(this.row.speed, away * 2));
  }

  #stroll(now) {
    if (this.goal) {
      if (!stepTowards(this, this.goal, this.row.speed * (distance(this, this.home) > this.home.radius * 1.5 ? 3 : 0.5))) return;
      this.goal = null;
      this.restUntil = now + between(2, 6) * 1000;
    } else if (now >= this.restUntil) this.goal = this.#spotAtHome();
  }

  // ---- blows that it takes, and how it recovers

  #heal(now) {
    const { record } = this;
    const most = maxHealthOf(record);
    const heals = !this.target && !this.isDowned && !this.capture && record.health < most && now >= this.healAt;
    if (heals) Object.assign(record, { health: Math.min(record.health + most * HEAL_SHARE, most) });
    if (heals || this.target) this.healAt = Math.max(this.healAt, now + HEAL_SECONDS * 1000);
    this.healed = heals ? { id: this.id, hp: record.health, max: most } : null;
  }

  // It neither strolls nor heals for a while.
  stay(seconds) {
    this.goal = null;
    this.restUntil = this.healAt = Date.now() + seconds * 1000;
  }

  // What a player's blow takes of it.
  withstand(damage) {
    const { record, clan, isWeak } = this;
    if (clan) return damage;
    return Math.min(damage, isWeak ? record.health * SPARED : maxHealthOf(record) * WILD_TOUGHNESS);
  }

  lose(damage, attacker) {
    const { record } = this;
    if (!this.isWeak) this.beatenBy.clear();  // it has recovered
    record.health = Math.max(record.health - damage, 0);
    this.stay(this.isWeak ? WEAK_SECONDS : SORE_SECONDS);
    this.world.store.changed();
    if (this.isWeak && !(attacker instanceof Pet)) this.#yieldTo(attacker);
    if (record.health > 0) return this.provoke(attacker);
    this.#letGo();
    if (this.clan) this.#goDown(attacker);
    else this.#die();
  }

  // A weak one is beaten, and whoever did it hears what to do now.
  #yieldTo(player) {
    if (this.beatenBy.has(player.username)) return;
    this.beatenBy.add(player.username);
    ask('overcame', player, this.record);
    player.notify(clanOf(player) ? 'clan.pet.weak' : 'clan.pet.weak_no_clan');
  }

  // It lies on its clan's land until somebody revives it.
  #goDown(attacker) {
    const { record, clan, world } = this;
    if (!(attacker instanceof Pet)) ask('overcame', attacker, record);
    Object.assign(record, { revivableAt: Date.now() + REVIVAL_SECONDS * 1000, carrier: '', health: maxHealthOf(record) * 0.05 });
    if (clan.zone?.mapId === this.map.id && !isOnLand(clan.zone, this)) Object.assign(this, this.#spotAtHome());
    logOfClan(world, clan, 'pet_killed', { pet: record.type, enemy: (attacker instanceof Pet ? attacker.clan : clanOf(attacker))?.name ?? '' });
  }

  // Only other pets kill a wild one.
  #die() {
    this.leave();
    this.world.tell(this.map, 'clan_pet_died', { id: this.id, killerUsername: '', reason: 'combat' });
  }

  // A wild one is gone; a young one comes after a while.
  leave() {
    this.map.pets.delete(this.id);
    this.map.wildPets.push({ type: this.record.type, growth: HALF_GROWN, home: this.wildHome, at: Date.now() + WILD_RETURN_SECONDS * 1000 });
  }

  // ---- what clients hear of it

  #tell() {
    const { world, map, id, x, y, directionX: dirX, directionY: dirY } = this;
    const how = JSON.stringify(this.#state());
    if (this.told.how && this.told.how !== how) world.tell(map, 'clan_pet_updated', this.describe());
    const state = this.isStriking ? 'attack' : this.target || this.goal ? 'move' : 'idle';
    const where = `${x.toFixed(3)} ${y.toFixed(3)} ${state}`;
    this.sample = this.told.where !== where || state === 'attack' ? { id, x, y, state, dirX, dirY } : null;
    this.told = { how, where };
  }
}

// ---- who is on a map

function spawn(world, map, record, belongings) {
  const pet = new Pet(world, map, record, belongings);
  map.pets.set(pet.id, pet);
  world.tell(map, 'clan_pet_spawned', pet.describe());
}

export const describePet = (player, record) => new Pet(player.world, player.map, record, { clan: clanOf(player) }).describe();

// The clans' pets at home, and those whom players here have along.
function clansPetsOn(world, map) {
  const atHome = clansOn(world, map).flatMap((clan) => clan.pets.filter((pet) => !carrierOf(world, clan, pet)).map((record) => ({ clan, record })));
  const along = world.on(map).flatMap((player) => {
    const clan = clanOf(player);
    return (clan?.pets ?? []).filter(({ carrier }) => carrier === player.username).map((record) => ({ clan, record }));
  });
  return [...atHome, ...along].filter(({ record }) => !isStraggling(record));
}

function lookWhoIsHere(world, map) {
  const here = clansPetsOn(world, map);
  for (const pet of map.pets.values()) {
    if (!pet.clan || here.some(({ record, clan }) => record === pet.record && clan === pet.clan)) continue;
    map.pets.delete(pet.id);
    world.tell(map, 'clan_pet_despawned', { id: pet.id });
  }
  for (const { record, clan } of here) if (!map.pets.has(record.id)) spawn(world, map, record, { clan });

  const now = Date.now();
  for (const { type, growth, home } of map.wildPets.filter(({ at }) => now >= at)) spawn(world, map, newPet(type, { growth }), { home });
  map.wildPets = map.wildPets.filter(({ at }) => now < at);
}

function sendPets(player) {
  lookWhoIsHere(player.world, player.map);
  player.send('clan_pet_list', { pets: [...player.map.pets.values()].map((pet) => pet.describe()) });
}

export const replay = [{ progress: 0.88, tell: sendPets }];

// Wild ones live where they may be caught, beside the bends and ends of the roads: who follows these meets them.
export function populate(world, map) {
  const homes = [];
  for (const [x, y] of map.rules.allowCatch ? map.row.paths.flat() : []) {
    const home = { x: x + 3, y: y + 2, radius: 2.5 };
    if (distance(map.spawn, home) > WILD_AWAY && homes.every((other) => distance(other, home) > WILD_APART)) homes.push(home);
  }
  map.wildPets = homes.map((home, number) => ({ type: WILD[number % WILD.length], growth: GROWN, home, at: 0 }));
}

export function step(world, map, now) {
  lookWhoIsHere(world, map);
  for (const pet of map.pets.values()) pet.step(now);
  const updates = [...map.pets.values()].flatMap(({ sample }) => sample ?? []);
  if (updates.length > 0) world.tell(map, 'clan_pet_positions_batch', { updates });
  const items = [...map.pets.values()].flatMap(({ healed }) => healed ?? []);
  if (items.length > 0) world.tell(map, 'clan_pet_hp_batch', { items });
}

const isFoe = (player, { clan, isFairGame }) => isFairGame && !(clan && (clanOf(player) === clan || isProtected(player)));

// Where his blade would hurt one: those that are wild stay round their homes.
export const foes = (player) => [...player.map.pets.values()].filter((pet) => isFoe(player, pet)).flatMap((pet) => [pet, pet.wildHome ?? pet]);

export const answers = {
  clan_pet_damage(world, player, { id }) {
    const pet = player.map.pets.get(id);
    if (!pet || !isFoe(player, pet) || !mayStrike(player, pet)) return;
    const outcome = strike(player.stats, pet.stats);
    outcome.damage = pet.withstand(outcome.damage);
    pet.lose(outcome.damage, player);
    world.tell(player.map, 'clan_pet_damaged', { id, newHealth: pet.record.health, attackerUsername: player.username, ...outcome });
    settleAttacker(player, outcome, { name: pet.name });
  },
};
