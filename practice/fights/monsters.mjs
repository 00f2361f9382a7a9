// Monsters: they wander about their pack's place, see a player, chase, strike and die.
//
// Everything moves on a step of a tenth of a second; a monster that nobody is near stands still.
import { ask } from '../world/answers.mjs';
import { between } from '../world/chance.mjs';
import { distance, hurt, mayStrike, settleAttacker, strike } from './combat.mjs';
import * as data from '../world/data.mjs';
import { avatarOf } from '../things/equipment.mjs';
import { log } from '../world/logs.mjs';
import { giveLoot, isThrown, rollLoot, scatterLoot } from '../things/loot.mjs';
import { stepTowards } from '../world/movement.mjs';

const AWAKE_DISTANCE = 22;     // farther away nobody sees it
const PATIENCE_MS = 1500;
const WANDER_PAUSE = [1.5, 5];
const WANDER_STEP = [1.5, 4];
const LEADERBOARD_SECONDS = 2;

// The kinds in the data and as the protocol names them.
const WIRE_TYPES = { monster: 'monster', boss: 'boss', invasion_boss: 'boss_invasion' };

let count = 0;

export class Monster {
  #side = 1;         // of its target: -1 is the left
  directionX = -1;
  directionY = 0;
  target = null;
  isStriking = false;
  strikeAt = 0;
  nearSince = 0;     // in reach of its target
  goal = null;       // where it is wandering
  restUntil = 0;
  damageBy = new Map();  // username → damage dealt, for sharing out
  struckAt = 0;
  told = '';         // the last position sample, so that a standing monster sends nothing

  constructor(world, map, row, home) {
    Object.assign(this, { world, map, row, home, id: `monster_${++count}` });
    this.isBoss = row.type !== 'monster';
    this.x = home.x + between(-home.radius, home.radius) * 0.7;
    this.y = home.y + between(-home.radius, home.radius) * 0.6;
    this.health = row.health;
    // Each has its own place beside its target.
    this.angle = between(-1, 1);
    this.stats = { atk: row.damage, armor: row.armor, accuracy: 0, critical: 6, lifeSteal: 0, counter: 0 };
  }

  describe() {
    const { row } = this;
    const typeEffect = row.type === 'boss' ? { boss_range: row.range, boss_danger_range: row.dangerRange }
      : row.type === 'invasion_boss' ? { invasion: { zone_radius: row.range } } : null;
    return {
      instanceId: this.id, monsterId: row.id, name: '', maxHealth: row.health, health: this.health,
      effect: [{ key: 'damage', value: row.damage }, { key: 'armor', value: row.armor }, { key: 'attackSpeed', value: 1 }],
      x: this.x, y: this.y, despawnTime: 0, type: WIRE_TYPES[row.type], typeEffect,
      bossRewardConfig: this.isBoss ? {
        default_threshold: row.rewardThreshold,
        rewards: Object.fromEntries(Object.entries(row.rewards).map(([tier, loot]) => [tier, { loot }])),
      } : null,
    };
  }

  // A new target is chased from the next step on: a walk must begin with a sample from where the monster stands.
  step(now, players) {
    if (this.target && !this.#mayChase(this.target)) this.#giveUp();
    if (!this.target) this.nearSince = now;
    if (this.target) this.#chase(now);
    else this.#wander(now);
    if (!this.target) this.hunt(players.find((player) => this.#sees(player) && this.#mayChase(player)));
  }

  #sees(player) {
    return !player.isBot && !player.isArriving && distance(player, this) < this.row.detectionRange;
  }

  // A pack does not stand in one heap: half of it goes round its target.
  hunt(player) {
    if (this.target || !player) return;
    const others = [...this.map.monsters.values()].filter(({ target }) => target === player);
    const crowd = (side) => others.filter((other) => other.#side === side).length;
    const nearest = Math.sign(this.x - player.x) || 1;
    this.#side = crowd(nearest) > crowd(-nearest) ? -nearest : nearest;
    this.target = player;
  }

  #mayChase(player) {
    return this.world.players.get(player.username) === player && player.map === this.map && !player.isDead && !player.safezone
      && distance(player, this.home) <= this.row.chaseRange + this.home.radius;
  }

  #giveUp() {
    this.target = null;
    this.#stopStriking();
    this.goal = { x: this.home.x, y: this.home.y };
  }

  // It strikes from its own place, or from any in reach when the target keeps running.
  #chase(now) {
    const { target, row } = this;
    if (this.isStriking && distance(this, target) > row.attackRange) this.#stopStriking();
    if (!this.isStriking) {
      const reach = row.attackRange * 0.9;
      const place = { x: target.x + this.#side * Math.cos(this.angle) * reach, y: target.y + Math.sin(this.angle) * reach };
      const isThere = stepTowards(this, place, row.speed * 1.35);
      if (distance(this, target) > row.attackRange) this.nearSince = now;
      if (this.nearSince === now || (!isThere && now - this.nearSince < PATIENCE_MS)) return;
    }
    [this.directionX, this.directionY] = [target.x - this.x, target.y - this.y];
    if (!this.isStriking) {
      this.isStriking = true;
      this.strikeAt = now + row.attackInterval * 500;
      this.world.tell(this.map, 'monster_attack_start', {
        instanceId: this.id, targetSessionId: target.client?.sessionId ?? '',
        dirX: this.directionX, dirY: this.directionY, attackInterval: row.attackInterval,
      });
    } else if (now >= this.strikeAt) {
      this.strikeAt = now + row.attackInterval * 1000;
      this.#hit(target);
    }
  }

  #hit(target) {
    const outcome = strike(this.stats, target.stats);
    this.world.tell(this.map, 'monster_attack_hit', {
      instanceId: this.id, dirX: this.directionX, dirY: this.directionY, ...outcome, targetUsername: target.username,
    });
    hurt(target, outcome, { name: this.row.name, kind: this.row.id });
    if (outcome.reflectDamage > 0) this.takeDamage(target, outcome.reflectDamage, {});
  }

  #stopStriking() {
    if (!this.isStriking) return;
    this.isStriking = false;
    this.world.tell(this.map, 'monster_attack_stop', { instanceId: this.id });
  }

  #wander(now) {
    const { home, row } = this;
    if (this.goal) {
      if (stepTowards(this, this.goal, row.speed)) {
        this.goal = null;
        this.restUntil = now + between(...WANDER_PAUSE) * 1000;
      }
    } else if (now >= this.restUntil) {
      const angle = between(0, 2 * Math.PI);
      const step = between(...WANDER_STEP);
      const goal = { x: this.x + Math.cos(angle) * step, y: this.y + Math.sin(angle) * step };
      if (distance(goal, home) <= home.radius + 1 && !this.map.safezoneAt(goal.x, goal.y)) this.goal = goal;
    }
  }

  // While it strikes every sample says so: any other state would cut the swing short.
  sample() {
    return {
      instanceId: this.id, x: this.x, y: this.y, state: this.isStriking ? 'attack' : this.target || this.goal ? 'move' : 'idle',
      dirX: this.directionX, dirY: this.directionY,
    };
  }

  takeDamage(player, damage, { isCrit = false, lifestealHeal = 0, reflectDamage = 0 }) {
    if (this.health <= 0) return;
    this.damageBy.set(player.username, (this.damageBy.get(player.username) ?? 0) + Math.min(damage, this.health));
    this.health = Math.max(0, this.health - damage);
    this.struckAt = Date.now();
    this.world.tell(this.map, 'monster_damaged', {
      instanceId: this.id, newHealth: this.health, damage, attackerUsername: player.username, isCrit, lifestealHeal, reflectDamage,
    });
    if (!player.isDead) this.hunt(player);
    if (this.health === 0) this.#die(player);
  }

  #die(killer) {
    const { world, map, row } = this;
    const loot = rollLoot(world, row.loot);
    const corpseMs = (row.corpseSeconds ?? 0) * 1000;
    map.monsters.delete(this.id);
    const returnsAt = this.isBoss ? Infinity : Date.now() + row.respawnSeconds * 1000;
    if (!this.home.isOnce) map.fallen.push({ row, home: this.home, at: returnsAt });
    if (corpseMs > 0) map.corpses.push({ id: this.id, x: this.x, y: this.y, radius: row.range, until: Date.now() + corpseMs });
    world.tell(map, 'monster_died', {
      instanceId: this.id, killerUsername: killer.username, corpseMs,
      lootItems: loot.map(({ kind, type, amount }) => ({ kind, itemType: type, itemName: data.titleOf(type), itemId: '', amount })),
    });
    // Everyone learns from their part in it; the loot goes to whoever did the most.
    for (const [username, damage] of this.damageBy) {
      const hunter = world.players.get(username);
      if (!hunter) continue;
      hunter.gainExperience(Math.round((row.experience * damage) / row.health));
      ask('slew', hunter, row);
    }
    const winner = world.players.get(this.ranking()[0].username) ?? killer;
    const isLeftLying = (reward) => isThrown(reward) && !winner.autoFarm?.active;  // the auto-farm bends down for nothing
    giveLoot(winner, loot.filter((reward) => !isLeftLying(reward)));
    scatterLoot(world, map, this.x, this.y, loot.filter(isLeftLying), winner.username);
    if (!this.isBoss) return;
    this.tellRanking();
    this.#reward();
  }

  ranking() {
    return [...this.damageBy].sort(([, one], [, other]) => other - one).map(([username, totalDamage], place) => {
      const record = this.world.players.get(username)?.record;
      return { username, displayName: record?.displayName ?? username, totalDamage, rank: place + 1, avatar: record ? avatarOf(record) : null };
    });
  }

  // To everybody on the map, also who has no part in it.
  tellRanking() {
    const leaderboard = this.ranking();
    for (const player of this.world.on(this.map)) {
      const own = leaderboard.find(({ username }) => username === player.username);
      player.send('boss_leaderboard', {
        instanceId: this.id, bossName: data.titleOf(this.row.id), myDamage: own?.totalDamage ?? 0, myRank: own?.rank ?? 0,
        totalParticipants: leaderboard.length, leaderboard: leaderboard.slice(0, 10),
      });
    }
  }

  #reward() {
    const finalLeaderboard = this.ranking();
    for (const { username, totalDamage, rank } of finalLeaderboard) {
      const player = this.world.players.get(username);
      if (!player || totalDamage < this.row.rewardThreshold) continue;
      const tier = rank <= 3 ? `top_${rank}` : 'default';
      const rewards = rollLoot(this.world, this.row.rewards[tier]);
      const warMerit = rewards.filter(({ kind }) => kind === 'merit').reduce((sum, { amount }) => sum + amount, 0);
      player.record.warMerit += warMerit;
      player.send('boss_reward', {
        bossName: data.titleOf(this.row.id), tiers: [tier], warMerit, clanWarMerit: 0, mounts: [], finalLeaderboard,
      });
      player.send('war_merit_updated', { username, newWarMerit: player.record.warMerit, delta: warMerit, reason: 'boss' });
      log(this.world, player.record, 'boss', { boss: this.row.id, rank, items: rewards.map(({ kind: k, type: t, evolved: e, amount: q }) => ({ k, t, e, q })) });
      giveLoot(player, rewards.filter(({ kind }) => kind !== 'merit'));
    }
  }
}

function spawnMonster(world, map, id, home) {
  const monster = new Monster(world, map, data.monsters.get(id), home);
  map.monsters.set(monster.id, monster);
  world.tell(map, 'monster_spawned', monster.describe());
  return monster;
}

export function populate(world, map) {
  for (const { id, x, y, radius, count: size } of map.packs) {
    const row = data.monsters.get(id);
    for (let left = size; left > 0; left--) {
      if (row.type === 'monster') spawnMonster(world, map, id, { x, y, radius });
      else map.fallen.push({ row, home: { x, y, radius }, at: Infinity });  // until bosses have their turn
    }
  }
}

function sendMonsters(player) {
  player.send('monsters_batch', { monsters: [...player.map.monsters.values()].map((monster) => monster.describe()) });
}

export const replay = [{ progress: 0.95, step: 'monsters', tell: sendMonsters }];

export function step(world, map, now) {
  const players = world.on(map);
  const watchers = players.filter((player) => player.client);
  for (const { row, home, at } of map.fallen.filter((fallen) => now >= fallen.at)) spawnMonster(world, map, row.id, home);
  map.fallen = map.fallen.filter((fallen) => now < fallen.at);

  const fresh = [];
  for (const monster of map.monsters.values()) {
    if (monster.isBoss && monster.damageBy.size > 0 && now >= (monster.rankingAt ?? 0)) {
      monster.rankingAt = now + LEADERBOARD_SECONDS * 1000;
      monster.tellRanking();
    }
    if (!players.some((player) => distance(player, monster) < AWAKE_DISTANCE)) continue;
    monster.step(now, players);
    const sample = monster.sample();
    const told = `${sample.x.toFixed(3)} ${sample.y.toFixed(3)} ${sample.state}`;
    // A standing monster is told once more after it stopped, then it is quiet; a striking one is told every time.
    if (told !== monster.told || sample.state === 'attack') fresh.push(sample);
    monster.told = told;
  }
  for (const player of watchers) {
    const updates = fresh.filter((sample) => distance(sample, player) < AWAKE_DISTANCE);
    if (updates.length > 0) player.send('monster_positions_batch', { updates });
  }
}

// What a monster does when a player bumps into it.
function provoke(world, player, { instanceId }) {
  const monster = player.map.monsters.get(instanceId);
  if (monster && !player.isDead && distance(monster, player) < 4) monster.hunt(player);
}

export const answers = {
  monster_combat_trigger: provoke,
  monster_hitbox_contact: provoke,

  monster_damage(world, player, { instanceId }) {
    const monster = player.map.monsters.get(instanceId);
    if (!monster || !mayStrike(player, monster)) return;
    const outcome = strike(player.stats, monster.stats);
    monster.takeDamage(player, outcome.damage, outcome);
    settleAttacker(player, outcome, { name: monster.row.name });
  },
};

export const controls = {
  // {username, monster, count?}: monsters beside a player.
  spawn(world, { monster, count = 1 }, { map, x, y }) {
    if (!data.monsters.has(monster)) throw new Error(`there is no monster "${monster}"`);
    return { ids: Array.from({ length: count }, () => spawnMonster(world, map, monster, { x: x + 3, y, radius: 2, isOnce: true }).id) };
  },
};
