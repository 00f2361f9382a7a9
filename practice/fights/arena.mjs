// The mount arena: its cycle, the mounts that are registered, their fights in both pits, and what their owners make of the
// points. A mount belongs to the arena as long as it has an `arenaEntryId`, from one cycle to the next.
import crypto from 'node:crypto';
import { sequence } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { BASE_STATS, fight, LONGEST_MS } from './fights.mjs';
import { newMount, sendMounts } from '../things/items.mjs';
import { drawLine, STAT_CONFIGS } from '../things/lines.mjs';
import { log, named } from '../world/logs.mjs';

const PHASES = { off: 30_000, register: 120_000, closed: 10_000, live: 170_000 };
const MINUTE_MS = 60_000;
const HOME = { tenant: 'practice', server: 'Practice' };
const NEIGHBOUR = { tenant: 'seaside', server: 'Seaside' };
const HOUSE = { tenant: '_bot', server: '' };
const GROOMS = ['Alder', 'Bram', 'Cleo', 'Dora', 'Emil', 'Fern'];  // they lead the mounts of the house
const PITS = ['west', 'east'];
const [ANNOUNCED_MS, SHOWN_MS] = [5000, 5000];  // before a fight, and after it
const POINTS = { victory: 3, defeat: 1 };
const MOST_LINES = 12;
const MERIT_FOR_POINT = 5;
const KEYS = Object.keys(STAT_CONFIGS);

const { id: MAP_ID, arena: LAYOUT } = [...data.maps.values()].find(({ arena }) => arena);

// Mounts of others have a few modest lines, the same at every start.
function entryOfOthers(home, owner, number) {
  const kinds = [...data.mounts.values()];
  const { type, tier } = kinds[number % kinds.length];
  const lines = Array.from({ length: 1 + (number % 4) }, (_, line) => ({ key: KEYS[(number + 5 * line) % KEYS.length], value: 2 + ((number + line) % 5) }));
  const id = crypto.randomUUID();
  return { id, ...home, owner, mount: newMount('', type, { evolved: tier, ext_effect: lines, arenaEntryId: id }) };
}

class Arena {
  #others;                  // the entries that belong to no player
  #fights = new Map();      // pit → its fight, from the announcement until its end has been seen
  #fought = new Map();      // entry id → how many fights it had in this cycle
  #standings = new Map();   // username → how the player stood when last told
  random = Math.random;
  victor = null;            // whose mount a test wants to see win

  constructor(world) {
    this.world = world;
    const bots = world.bots.map(({ player: { record } }, number) => entryOfOthers(number % 3 === 2 ? NEIGHBOUR : HOME, record.displayName, number));
    this.#others = [...bots, ...GROOMS.map((groom, number) => entryOfOthers(HOUSE, groom, number))];
    this.begin('off');
  }

  // ---- the cycle

  // A new one begins, or is as far as this phase. What is still being fought counts.
  begin(phase, now = Date.now()) {
    this.#settle(() => true);
    const names = Object.keys(PHASES);
    const before = names.slice(0, names.indexOf(phase)).reduce((sum, name) => sum + PHASES[name], 0);
    const openAt = now - before + PHASES.off;
    const regOpenAt = phase === 'off' ? Math.ceil(openAt / MINUTE_MS) * MINUTE_MS : openAt;  // players read it on a clock without seconds
    const regEndAt = regOpenAt + PHASES.register;
    const startAt = regEndAt + PHASES.closed;
    this.sched = { regOpenAt, regEndAt, startAt, endAt: startAt + PHASES.live };
    this.#fights.clear();
    this.#fought.clear();
    this.#tellAll();
  }

  get phase() {
    const now = Date.now();
    const { regOpenAt, regEndAt, startAt } = this.sched;
    if (now < regOpenAt) return 'off';
    if (now < regEndAt) return 'register';
    return now < startAt ? 'closed' : 'live';
  }

  step(now) {
    if (now >= this.sched.endAt) return this.begin('off', now);
    let isChanged = false;
    this.#settle(({ startAt, endMs }) => now >= startAt + endMs);
    const isTimeLeft = now >= this.sched.startAt && now + ANNOUNCED_MS + LONGEST_MS + SHOWN_MS <= this.sched.endAt;
    for (const pit of PITS) {
      const running = this.#fights.get(pit);
      if (running && now >= running.startAt + running.endMs + SHOWN_MS) isChanged = this.#fights.delete(pit);
      else if (!running && isTimeLeft) isChanged = this.#start(pit, now) || isChanged;
    }
    if (isChanged) this.#tellAll();
  }

  // ---- who fights

  entries() {
    const owners = [...this.world.store.players.values()];
    const own = owners.flatMap(({ username, displayName, mounts }) => (mounts ?? []).filter(({ arenaEntryId }) => arenaEntryId)
      .map((mount) => ({ id: mount.arenaEntryId, ...HOME, owner: displayName, username, mount })));
    return [...own, ...this.#others];
  }

  isFighting(id) {
    return [...this.#fights.values()].some(({ entries }) => entries.some((entry) => entry.id === id));
  }

  // Whoever has fought least comes first, and players before others.
  queue() {
    const fought = ({ id }) => this.#fought.get(id) ?? 0;
    return this.entries().filter(({ id }) => !this.isFighting(id)).sort((one, other) => fought(one) - fought(other));
  }

  #start(pit, now) {
    const entries = this.queue().slice(0, 2);
    if (entries.length < 2) return false;
    const draw = () => fight(entries, pit, LAYOUT, this.random);
    let course = draw();
    const wanted = entries.findIndex(({ username }) => username && username === this.victor);
    for (let tries = 0; wanted >= 0 && course.winner !== wanted && tries < 1000; tries++) course = draw();
    for (const { id } of entries) this.#fought.set(id, (this.#fought.get(id) ?? 0) + 1);
    this.#fights.set(pit, { entries, fightId: crypto.randomUUID(), startAt: now + ANNOUNCED_MS, ...course });
    return true;
  }

  // Gives both sides of a fight that is over what they have earned, once.
  #settle(isOver) {
    const settled = [...this.#fights.values()].filter((running) => !running.isSettled && isOver(running));
    for (const running of settled) {
      running.isSettled = true;
      running.entries.forEach(({ username, mount }, side) => {
        const hasWon = side === running.winner;
        mount[hasWon ? 'arenaWins' : 'arenaLosses'] += 1;
        mount.arenaPoints += hasWon ? POINTS.victory : POINTS.defeat;
        const record = this.world.store.players.get(username);
        if (!record?.mounts.includes(mount)) return;  // a mount of others, or of whoever has deleted his account meanwhile
        const { owner: vs, server } = running.entries[1 - side];
        log(this.world, record, hasWon ? 'arena_win' : 'arena_lose', { items: [named(mount)], vs, server });
        const owner = this.world.players.get(username);
        if (owner) sendMounts(owner);
      });
    }
    if (settled.length === 0) return;
    this.world.store.changed();
    this.tellStandings();
  }

  // ---- what is told

  snapshot() {
    const pits = PITS.map((key) => {
      const { entries, isSettled, ...course } = this.#fights.get(key) ?? {};
      return { key, phase: entries ? 'fight' : 'idle', ...course };
    });
    return { home: HOME.tenant, sched: this.sched, base: Object.entries(BASE_STATS).map(([k, v]) => ({ k, v })), pits };
  }

  // Those who fight, then the others as their turns come: by that order players are told how many come before them.
  board() {
    const queue = this.queue();
    const fighting = this.entries().filter(({ id }) => this.isFighting(id));
    const entries = [...fighting, ...queue].map(({ id, tenant, server, owner, mount }) => ({
      id, tenant, server, owner, type: mount.mount.type, tier: mount.evolved, lines: mount.ext_effect.length, status: this.isFighting(id) ? 'fighting' : 'waiting',
      wins: mount.arenaWins, losses: mount.arenaLosses,
    }));
    const fights = [...this.#fights].map(([pit, { entries: [a, b], startAt, endMs }]) => ({ pit, a: a.id, b: b.id, startAt, endAt: startAt + endMs }));
    const next = queue.slice(0, 2 * PITS.length).map(({ id }) => id);  // a pair for each pit; the others wait
    const upcoming = next.flatMap((a, place) => (place % 2 === 0 && next[place + 1] ? [{ a, b: next[place + 1] }] : []));
    return { home: HOME.tenant, sched: this.sched, entries, fights, upcoming };
  }

  #standingOf({ record }) {
    const own = record.mounts.find(({ arenaEntryId }) => arenaEntryId);
    const entryId = own?.arenaEntryId ?? '';
    const isFighting = this.isFighting(entryId);
    return {
      available: true, registered: Boolean(own), entryId, mountId: own?.id ?? '', status: own ? (isFighting ? 'fighting' : 'waiting') : '',
      wins: own?.arenaWins ?? 0, losses: own?.arenaLosses ?? 0, ahead: own && !isFighting ? this.queue().findIndex(({ id }) => id === entryId) : 0,
      cap: MOST_LINES, meritToWar: MERIT_FOR_POINT, keys: KEYS,
    };
  }

  tellStanding(player) {
    const standing = this.#standingOf(player);
    this.#standings.set(player.username, JSON.stringify(standing));
    player.send('mb_npc', { sched: this.sched, ...standing });
  }

  // To those for whom it has changed.
  tellStandings() {
    for (const player of this.world.players.values()) {
      const standing = player.client && this.#standingOf(player);
      const known = this.#standings.get(player.username);
      if (standing && (standing.registered || known) && JSON.stringify(standing) !== known) this.tellStanding(player);
    }
  }

  #tellAll() {
    this.world.tell(this.world.maps.get(MAP_ID), 'mb_state', this.snapshot());
    this.tellStandings();
  }

  // For tests: so many more mounts of the house.
  addHouseMounts(count) {
    const known = this.#others.length;
    for (let number = 0; number < count; number++) this.#others.push(entryOfOthers(HOUSE, GROOMS[number % GROOMS.length], known + number));
  }
}

const arenaOf = (world) => (world.arena ??= new Arena(world));

export const step = (world, map, now) => arenaOf(world).step(now);

export function events(world) {
  const { phase, sched: { regEndAt, startAt, endAt } } = arenaOf(world);
  return [{ kind: 'mount_arena', key: MAP_ID, mapId: MAP_ID, active: phase === 'live', regEndAt, startAt, endAt }];
}

// ---- what players ask for

// The list of mounts says the rest.
function answer(player, result, ok) {
  player.send(result, { ok });
  sendMounts(player);
}

const refuseWith = (result) => (player) => {
  answer(player, result, false);
  player.notify('msg.refused');
};

export const refusals = {
  mb_register: refuseWith('mb_register_result'), mb_claim_line: refuseWith('mb_claim_result'),
  mb_withdraw: refuseWith('mb_withdraw_result'), mb_convert: refuseWith('mb_convert_result'),
};

function succeed(player, result) {
  player.world.store.changed();
  answer(player, result, true);
  arenaOf(player.world).tellStandings();
}

const registered = ({ record }) => record.mounts.find(({ arenaEntryId }) => arenaEntryId);

function mayEnter({ isPet, is_baby, arenaEligible, ext_effect, isEquipped, isMarketListed }) {
  return !isPet && !is_baby && arenaEligible && ext_effect.length > 0 && !isEquipped && !isMarketListed;
}

// The registered mount, if it is this one and has points to spend.
function findRich(player, mountId) {
  const own = registered(player);
  return own?.arenaPoints > 0 && own.id === mountId ? own : null;
}

export const answers = {
  mb_state_request: (world, player) => player.send('mb_state', arenaOf(world).snapshot()),
  mb_list_request: (world, player) => player.send('mb_list', arenaOf(world).board()),
  mb_npc_request: (world, player) => arenaOf(world).tellStanding(player),

  mb_register(world, player, { playerMountId }) {
    const mount = player.record.mounts.find(({ id }) => id === playerMountId);
    if (arenaOf(world).phase !== 'register' || registered(player) || !mount || !mayEnter(mount)) return refusals.mb_register(player);
    mount.arenaEntryId = crypto.randomUUID();
    log(world, player.record, 'arena_register', { items: [named(mount)] });
    succeed(player, 'mb_register_result');
  },

  mb_withdraw(world, player) {
    const own = registered(player);
    const arena = arenaOf(world);
    if (!own || arena.phase !== 'off' || arena.isFighting(own.arenaEntryId)) return refusals.mb_withdraw(player);
    own.arenaEntryId = '';
    log(world, player.record, 'arena_withdraw', { items: [named(own)] });
    succeed(player, 'mb_withdraw_result');
  },

  mb_claim_line(world, player, { playerMountId, key }) {
    const own = findRich(player, playerMountId);
    if (!own || !KEYS.includes(key) || own.ext_effect.length + own.arenaDormant.length >= MOST_LINES) return refusals.mb_claim_line(player);
    own.arenaPoints -= 1;
    own.ext_effect.push(drawLine(key));
    log(world, player.record, 'arena_claim', { items: [named(own)], stat: key });
    succeed(player, 'mb_claim_result');
  },

  // So many points, or all of them.
  mb_convert(world, player, { playerMountId, count }) {
    const { record, username } = player;
    const own = findRich(player, playerMountId);
    if (!own) return refusals.mb_convert(player);
    const points = count > 0 ? Math.min(Math.trunc(count), own.arenaPoints) : own.arenaPoints;
    own.arenaPoints -= points;
    record.warMerit += points * MERIT_FOR_POINT;
    log(world, record, 'arena_convert', { items: [named(own)], merit: points, gained: points * MERIT_FOR_POINT });
    succeed(player, 'mb_convert_result');
    player.send('war_merit_updated', { username, newWarMerit: record.warMerit, delta: points * MERIT_FOR_POINT, reason: 'arena' });
  },
};

export const controls = {
  // {phase?, seed?, username?, entries?}: the cycle goes to the beginning of a phase: "off", "register", "closed" or "live".
  // The same seed brings the same fights, as long as the same mounts are there. The player's mount wins whenever its
  // fights allow it. So many more mounts of the house are registered.
  arena(world, { phase, seed, username, entries = 0 }) {
    const arena = arenaOf(world);
    if (phase !== undefined && !(phase in PHASES)) throw new Error(`there is no phase "${phase}"`);
    if (seed !== undefined) arena.random = sequence(seed);
    if (username) arena.victor = username;
    arena.addHouseMounts(entries);
    if (phase) arena.begin(phase);
  },
};
