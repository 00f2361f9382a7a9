// One player: what is remembered between two visits, and the figure that stands in the world.
import { ask, gather } from './answers.mjs';
import { standStill } from './movement.mjs';

const GROWN_UP_LEVEL = 5;
const EXPERIENCE_FOR_LEVEL = (level) => 60 * level * level;

const ARRIVAL_MS = 8000;
const UNREAD_AT_MOST = 16e6;  // bytes; whoever lets more than that wait is cut off

// A stat line's key → the player's field that it adds to.
const STAT_FIELDS = {
  Health: 'maxHealth', Damage: 'atk', Speed: 'speed', AttackSpeed: 'atkSpeed', Armor: 'armor', Accuracy: 'accuracy',
  LifeSteal: 'lifeSteal', Counter: 'counter', Critical: 'critical', IronUp: 'iron_up', MatUp: 'mat_up', WoodUp: 'wood_up',
};

// By which clans, pets and the shop name people.
export const dbIdOf = (username) => `db-${username}`;

export function newRecord(username, map) {
  return {
    username, displayName: username, renameCount: 0,
    mapId: map.id, ...map.firstArrival(),
    level: 1, experience: 0, health: null, gold: 500, red_diamond: 1000, green_diamond: 600, warMerit: 0,
    isNewcomer: true,  // shielded from other players, and they from it, until it knows its way
    shieldUntil: 0,
    ...gather('newRecord', username),
  };
}

export class Player {
  client = null;
  token = '';               // with which he came in
  chunks = new Set();       // the chunks this client holds
  directionX = 0;
  directionY = -1;
  takesBatches = false;     // the client understands moves sent together
  arrivedAt = Date.now();
  inInvasionZone = false;
  lastHitAt = 0;
  stunnedUntil = 0;
  refuses = new Set();      // types of requests that a test wants to see refused once
  delays = new Map();       // and those that it wants answered late: type → { seconds, requests }
  #isDeaf = false;

  constructor(world, record) {
    this.world = world;
    this.record = record;
    this.username = record.username;
    this.map = world.maps.get(record.mapId) ?? world.firstMap;
    this.x = record.x;
    this.y = record.y;
    this.safezone = this.map.safezoneAt(this.x, this.y) ?? null;
    this.refreshStats();
  }

  // Nothing that happens here reaches the client.
  withoutHearing(action) {
    this.#isDeaf = true;
    action();
    this.#isDeaf = false;
  }

  send(type, payload) {
    if (this.#isDeaf) return;
    if (this.client?.ref.bufferedAmount > UNREAD_AT_MOST) this.client.ref.terminate();
    else this.client?.send(type, payload);
  }

  // The client may still show the loading screen: nothing attacks such a player by itself.
  get isArriving() {
    return Date.now() - this.arrivedAt <= ARRIVAL_MS;
  }

  get isDead() {
    return this.health <= 0;
  }

  get health() {
    return this.record.health;
  }

  set health(value) {
    this.record.health = Math.min(Math.max(Math.round(value * 10) / 10, 0), this.stats.maxHealth);
    this.world.store.changed();
  }

  // A notice in the client's own words.
  notify(key, ...args) {
    this.send('notify', { type: 'user', key, args });
  }

  // To another place at once.
  moveTo(x, y) {
    standStill(this, { x, y });
    this.send('update_player_position', { x: this.x, y: this.y });
    this.map.stream(this);
  }

  // What the level and all parts of the game add up to.
  refreshStats() {
    const { level } = this.record;
    this.stats = {
      maxHealth: 100 + 15 * (level - 1), atk: 14 + 3 * (level - 1), speed: 35, atkSpeed: 20, armor: 2 * (level - 1), accuracy: 0,
      lifeSteal: 0, counter: 0, critical: 5, iron_up: 0, mat_up: 0, wood_up: 0,
    };
    const lines = (name) => ask(name, this).flat().filter(({ key }) => key in STAT_FIELDS);
    for (const { key, value } of lines('stats')) this.stats[STAT_FIELDS[key]] += value;
    for (const { key, value } of lines('shares')) this.stats[STAT_FIELDS[key]] *= 1 + value / 100;
    this.health = this.record.health ?? this.stats.maxHealth;  // a newcomer is unhurt
  }

  gainExperience(amount) {
    const { record } = this;
    record.experience += amount;
    while (record.experience >= EXPERIENCE_FOR_LEVEL(record.level)) {
      record.experience -= EXPERIENCE_FOR_LEVEL(record.level);
      record.level += 1;
      this.refreshStats();
      this.health = this.stats.maxHealth;
      this.tellStats();
      this.notify('msg.level_up', record.level);
    }
    if (!record.isNewcomer || record.level < GROWN_UP_LEVEL) return;
    this.dropStarterShield();
    this.notify('msg.grown_up');
  }

  get hasStarterShield() {
    return Boolean(this.record.isNewcomer) && !this.isBot && this.map.rules.allowShield;
  }

  get isShielded() {
    return this.hasStarterShield || this.#shieldUntil > Date.now();
  }

  get #shieldUntil() {
    return this.map.rules.allowShield ? this.record.shieldUntil : 0;
  }

  describeShield() {
    return { username: this.username, active: this.isShielded, expireAt: this.#shieldUntil, starter: this.hasStarterShield };
  }

  // At least.
  shieldFor(seconds) {
    this.record.shieldUntil = Math.max(this.record.shieldUntil, Date.now() + seconds * 1000);
    this.world.tell(this.map, 'shield_state', this.describeShield());
  }

  dropShield() {
    this.dropStarterShield();
    if (!this.isShielded) return;
    this.record.shieldUntil = 0;
    this.world.tell(this.map, 'shield_expired', { username: this.username });
  }

  // Nobody counts a foreign shield's seconds: all are told when they are over.
  endShieldInTime(now) {
    if (!this.#shieldUntil || now < this.#shieldUntil) return;
    this.record.shieldUntil = 0;
    this.world.tell(this.map, 'shield_expired', { username: this.username, reason: 'timeout' });
  }

  dropStarterShield() {
    if (!this.record.isNewcomer) return;
    this.record.isNewcomer = false;
    if (this.isShielded) this.world.tell(this.map, 'shield_state', this.describeShield());  // by another one, which goes on
    else this.world.tell(this.map, 'shield_expired', { username: this.username });
    ask('grewUp', this);
  }

  // The figure as others see it.
  describe() {
    const { displayName, level, experience } = this.record;
    return {
      username: this.username, displayName, locationId: this.map.id, ...gather('figure', this),
      x: this.x, y: this.y, directionX: this.directionX, directionY: this.directionY,
      level, experience, health: this.health, ...this.stats,
    };
  }

  #profile() {
    const { gold, red_diamond, green_diamond, warMerit } = this.record;
    return { ...this.describe(), gold, red_diamond, green_diamond, warMerit };
  }

  sendInfo() {
    const { map } = this;
    this.send('info', {
      serverTime: Date.now(),
      profile: this.#profile(),
      playerDbId: dbIdOf(this.username),
      map: {
        id: map.id, name: map.row.title, mode: map.mode, season: map.row.season, width: map.size, height: map.size, ...map.rules,
      },
      gameSetting: {},
      ...gather('info', this),
    });
  }

  // Balances, level and stats reach the player's own client with a new profile only.
  sendProfile() {
    this.send('info', { serverTime: Date.now(), profile: this.#profile() });
  }

  tellStats() {
    this.sendProfile();
    this.showStats();
  }

  // To everybody else.
  showStats() {
    this.world.tell(this.map, 'remotePlayerStatsUpdate', { username: this.username, health: this.health, ...this.stats }, this);
  }
}
