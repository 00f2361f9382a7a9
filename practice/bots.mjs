// Other players, played by the server: they stroll, chop, hunt, gather, spar, chat, ride and change their clothes.
//
// A bot speaks the same messages as a client, over a line with a delay and jitter of its own that the test controls can
// change, so that what others see of it is what they would see of a person.
import { hear } from './world/answers.mjs';
import { between, oneOf } from './world/chance.mjs';
import { clanNamed, clanOf, join } from './clans/clans.mjs';
import { distance, swingSeconds } from './fights/combat.mjs';
import { fineryOf } from './things/finery.mjs';
import { newItem, newMount } from './things/items.mjs';
import { walkingSpeed } from './world/movement.mjs';
import { newRecord, Player } from './world/player.mjs';

const HIT_MOMENT = 0.85;
const HOME_RADIUS = 14;
const RESPAWN_MS = 4000;
const CALM_MS = 20_000;
const WORTH_HUNTING = 10;  // experience; the easy ones are left to newcomers
const LEFT_LYING = 40;     // seconds that loot has left: until then it is somebody else's
const TIRED = 0.5;         // of its health: it goes and rests in the village
const ASKS_WITHIN = 2.5;   // units; who comes so near without a clan is invited
const ROOM = 2.5;          // units round somebody: what stands there is his to chop, hunt or take

// The names hold a dot, which no account name may, so that nobody can register as one of them.
const CAST = [
  { name: 'Mira', map: 'map_meadow', x: 2, y: -3, tier: 1, mount: 'horse', finery: 2, clan: 'Oak' },
  { name: 'Tomas', map: 'map_meadow', x: -4, y: -9, tier: 0, mount: null, finery: 4, clan: 'Oak' },
  { name: 'Linh', map: 'map_meadow', x: 5, y: -12, tier: 3, mount: 'unicorn', finery: 1, clan: 'Highlanders' },
  { name: 'Oskar', map: 'map_meadow', x: -14, y: -1, tier: 2, mount: 'wolf', finery: 3, clan: 'Highlanders' },
  { name: 'Huyen', map: 'map_meadow', x: 15, y: -3, tier: 4, mount: 'tiger', finery: 1, clan: 'Sao Mai' },
  { name: 'Ren', map: 'map_highland', x: 2, y: -54, tier: 3, mount: 'wolf', finery: 2, clan: 'Highlanders' },
  { name: 'Sana', map: 'map_highland', x: -6, y: -51, tier: 5, mount: 'tiger', finery: 1, clan: 'Sao Mai' },
  // Three without a clan: one gladly joins, one declines, one has just left another. And one who seeks people for his own.
  { name: 'Nils', map: 'map_meadow', x: -2, y: -6, tier: 1, mount: null, finery: 0 },
  { name: 'Thuy', map: 'map_meadow', x: 3, y: -6, tier: 2, mount: null, finery: 0, declines: true },
  { name: 'Pavel', map: 'map_meadow', x: 7, y: -1, tier: 0, mount: null, finery: 0, hasJustLeft: true },
  { name: 'Yen', map: 'map_meadow', x: 8.2, y: 3, tier: 3, mount: null, finery: 3, clan: 'Oak', rank: 'deputy', recruits: true },
];

const LINES = [
  'Hello!', 'Nice day for chopping wood.', 'Anyone up for the forest lord?', 'My bag is full again.', 'Watch out for the boars.',
  'Chào mọi người!', 'Cây này cứng thật.', 'Iron again. My poor back.', 'brb',
];

const REPLIES = [
  'Hi there!', 'Ha, true!', 'Not now, my hands are full.', 'Ask the elder, he knows.', 'Chào bạn!', 'Thật à?', 'Well said.', 'Follow me if you like.',
];

class Bot {
  deed = null;
  calmUntil = 0;
  latency = 60;   // milliseconds on the way to the server
  jitter = 30;
  #lineFreeAt = 0;
  #asked = new Set();  // whom it has invited: once is enough

  constructor(world, { name, map, x, y, tier, mount, finery, clan, rank, declines, hasJustLeft, recruits }) {
    const username = `bot.${name.toLowerCase()}`;
    const record = {
      ...newRecord(username, world.maps.get(map)), ...fineryOf(finery), displayName: name, warMerit: 240 * (tier + 1) ** 2, mapId: map, x, y, level: 2 + tier * 2,
    };
    record.items = ['helmet', 'armor', 'cloak', 'weapon', 'boots'].flatMap((type) => [
      newItem(username, type, { evolved: tier, isEquipped: true }), newItem(username, type, { evolved: (tier + 2) % 6 }),
    ]);
    record.mounts = mount ? [newMount(username, mount, { evolved: tier > 2 ? 1 : 0, isEquipped: true })] : [];
    this.world = world;
    this.home = { x, y };
    this.player = new Player(world, record);
    this.player.isBot = true;
    this.player.wasHitBy = (attacker) => this.#answer(attacker);
    this.player.wasInvited = (clanId) => this.#thinkAndSay('clanInviteRespond', { clanId, accepted: !declines });
    this.recruits = recruits;
    if (clan && !clanOf(this.player)) join(world, clanNamed(world, clan), username, rank);
    if (hasJustLeft) record.clanLockedUntil = null;
    [this.x, this.y] = [x, y];
  }

  // Messages take their time and keep their order.
  say(type, message) {
    const now = performance.now();
    this.#lineFreeAt = Math.max(this.#lineFreeAt, now + this.latency + between(0, this.jitter));
    setTimeout(() => hear(this.world, this.player, type, message), this.#lineFreeAt - now);
  }

  // Takes as long as somebody who types.
  #thinkAndSay(type, message) {
    setTimeout(() => this.say(type, message), between(800, 1800));
  }

  chatBack() {
    this.#thinkAndSay('sendChat', { message: oneOf(REPLIES) });
  }

  step(seconds, now) {
    const { player } = this;
    if (player.isDead) {
      this.deed = null;
      this.diedAt ??= now;
      if (now - this.diedAt > RESPAWN_MS) {
        this.diedAt = now;
        this.say('respawnRequest', { username: player.username, respawnPoint: 'mainTown' });
      }
      return;
    }
    if (this.diedAt) {
      this.diedAt = null;
      [this.x, this.y] = [player.x, player.y];
    }
    if (now < player.stunnedUntil) return this.#stand();
    if (this.recruits) this.#recruit();
    this.deed ??= this.#decide(now);
    const { target, kind, until } = this.deed;
    if (now > until || this.#isGone(this.deed) || this.#spares(target) || (kind === 'raid' && this.isTired)) return this.#finish();
    if (kind === 'rest' || now < this.deed.setsOutAt) return this.#stand();
    const spot = target ?? this.deed.spot;
    const near = target ? (kind === 'chop' || kind === 'gather' ? 0.3 : 0.8) : 0.2;
    if (distance(spot, this) > near + (this.isWalking ? 0 : 0.4)) this.#walk(spot, seconds);
    else if (kind === 'gather') this.#pickUp(target);
    else if (target) this.#swing(now);
    else if (kind === 'meet' || (kind === 'recover' && player.health < player.stats.maxHealth)) this.#stand();
    else this.#finish();
  }

  get isTired() {
    const { health, stats } = this.player;
    return health < stats.maxHealth * TIRED;
  }

  #isGone({ target, kind }) {
    const { map } = this.player;
    if (kind === 'gather') return !map.loot.has(target.id);
    if (kind === 'raid') return target.health <= 0;
    return Boolean(target) && (target.health <= 0 || target.isDead || (target.map && target.map !== map) || distance(target, this) > 40);
  }

  // Strikes a building of another clan until it falls, or its turrets and people are too much.
  raid(building, setsOutAt, until) {
    if (this.deed) this.#finish();
    this.deed = { kind: 'raid', target: building, setsOutAt, until };
  }

  // Goes there, and stays for a minute. True once it stands there.
  meet(spot) {
    this.deed = { kind: 'meet', spot, until: Date.now() + 60_000 };
    return !this.isWalking && distance(spot, this) < 0.7;
  }

  #recruit() {
    const { map } = this.player;
    const stranger = this.world.on(map).find((other) => (
      other.client && distance(other, this) < ASKS_WITHIN && !this.#asked.has(other.username) && !clanOf(other)));
    if (!stranger) return;
    this.#asked.add(stranger.username);
    this.say('clanInviteRequest', { targetUsername: stranger.username });
  }

  #decide(now) {
    const { player } = this;
    if (this.recruits) return { kind: 'meet', spot: this.home, until: now + 60_000 };
    const { map } = player;
    if (this.isTired) return { kind: 'recover', spot: map.arrival(), until: now + 60_000 };
    const isFree = (one) => this.world.on(map).every((other) => [one, player].includes(other) || distance(other, one) > ROOM);
    const around = (list) => list.filter((one) => distance(one, this.home) < HOME_RADIUS && !map.safezoneAt(one.x, one.y) && isFree(one));
    const pick = Math.random();
    if (pick < 0.12) this.say('sendChat', { message: oneOf(LINES) });
    if (pick > 0.9) this.#changeClothes();
    if (pick > 0.7 && player.record.mounts.length > 0) this.#mountUpOrDown();
    const kind = oneOf(['stroll', 'stroll', 'rest', 'chop', 'chop', 'hunt', 'gather', 'gather', 'spar']);
    const candidates = {
      chop: () => around([...map.tiles.values()].map(({ object }) => object).filter(({ health }) => health > 0)),
      hunt: () => around([...map.monsters.values()].filter(({ isBoss, row }) => !isBoss && row.experience >= WORTH_HUNTING)),
      gather: () => around([...map.loot.values()].filter(({ until }) => until - now < LEFT_LYING * 1000).map(({ loot }) => loot)),
      spar: () => around(this.world.on(map).filter((other) => other.isBot && clanOf(other) !== clanOf(player) && !other.isDead && !this.#spares(other))),
    }[kind]?.() ?? [];
    if (candidates.length > 0) return { kind, target: oneOf(candidates), until: now + (kind === 'spar' ? 8000 : 20_000) };
    if (kind === 'rest') return { kind, until: now + between(1500, 5000) };
    const angle = between(0, 2 * Math.PI);
    const away = between(2, HOME_RADIUS * 0.6);
    return { kind: 'stroll', spot: { x: this.home.x + Math.cos(angle) * away, y: this.home.y + Math.sin(angle) * away }, until: now + 15_000 };
  }

  // Two bots have enough of each other after a while, and at once if one has to be somewhere; a person is answered for as
  // long as it strikes.
  #answer(attacker) {
    const now = Date.now();
    if (attacker.isBot && (now < this.calmUntil || ['meet', 'raid'].includes(this.deed?.kind))) return;
    this.deed = { kind: 'fight', target: attacker, until: now + 4000 };
  }

  // They fight for the fun of it: nobody is struck dead.
  #spares(target) {
    return Boolean(target?.username) && target.health < 3 * this.player.stats.atk;
  }

  #finish() {
    this.#stand();
    if (this.isSwinging) this.say('stopAttack', {});
    this.isSwinging = false;
    if (this.deed.target?.username) this.calmUntil = Date.now() + CALM_MS;
    this.deed = null;
  }

  #walk(spot, seconds) {
    const away = distance(spot, this);
    const step = Math.min(walkingSpeed(this.player.stats.speed) * seconds, away);
    this.direction = { directionX: (spot.x - this.x) / away, directionY: (spot.y - this.y) / away };
    Object.assign(this, this.player.map.clamp({ x: this.x + this.direction.directionX * step, y: this.y + this.direction.directionY * step }));
    if (this.isSwinging) this.say('stopAttack', {});
    this.isSwinging = false;
    this.isWalking = true;
    this.say('move', {
      positionX: this.x, positionY: this.y, ...this.direction, speedFactor: 1, deltaTime: seconds, clientTime: Math.round(performance.now()),
    });
  }

  #stand() {
    if (!this.isWalking) return;
    this.isWalking = false;
    this.say('stop', { positionX: this.x, positionY: this.y, ...this.direction });
  }

  #swing(now) {
    this.#stand();
    const cycle = swingSeconds(this.player.stats.atkSpeed);
    if (!this.isSwinging || now >= this.swingAt + cycle * 1000) {
      this.isSwinging = true;
      this.hasHit = false;
      this.swingAt = now;
      this.say('attackBroadcast', { cycleSeconds: cycle });
    } else if (!this.hasHit && now >= this.swingAt + cycle * HIT_MOMENT * 1000) {
      this.hasHit = true;
      const { kind, target } = this.deed;
      if (kind === 'raid') this.say('clan_object_damage', { id: target.id });
      else if (target.username) this.say('attackPlayerRequest', { targetUsername: target.username });
      else if (target.row) this.say('monster_damage', { instanceId: target.id });
      else this.say('attackTileRequest', { farmTileId: target.id });
    }
  }

  // It waits there until the pile is gone.
  #pickUp({ id }) {
    this.#stand();
    if (!this.deed.isBent) this.say('ground_loot_pickup_start', { id });
    this.deed.isBent = true;
  }

  #changeClothes() {
    const { items } = this.player.record;
    const spare = oneOf(items.filter((item) => !item.isEquipped));
    const worn = items.find((item) => item.isEquipped && item.itemType === spare.itemType);
    this.say('equip_item', { equipItemId: spare.id, unEquipItemId: worn?.id ?? '' });
  }

  #mountUpOrDown() {
    const [mount] = this.player.record.mounts;
    if (mount.isEquipped) this.say('unequip_mount', { id: mount.id });
    else this.say('equip_mount', { equipMountId: mount.id, unEquipMountId: '' });
  }
}

export function addBots(world, count) {
  world.bots = CAST.slice(0, count).map((role) => new Bot(world, role));
  for (const { player } of world.bots) world.players.set(player.username, player);
}
