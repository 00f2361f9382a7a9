// The world: its maps, everyone on them, and the clock that moves it all.
import { ask } from './world/answers.mjs';
import { addBots } from './bots.mjs';
import { reopenClans } from './clans/clans.mjs';
import * as data from './world/data.mjs';
import { GameMap } from './world/map.mjs';
import { flushMoves } from './world/movement.mjs';
import { newRecord } from './world/player.mjs';

const TICK_MS = 50;  // players walk, and are seen to, this often; all the rest takes a step every second time
const LONGEST_STEP_SECONDS = 0.25;
const ANOTHER_DEVICE = 4011;
const FAREWELL_MS = 1000;  // then whoever stays is shown the door

export class World {
  maps = new Map();
  players = new Map();  // username → Player, for everyone who stands in the world now
  bots = [];
  tests = {};           // what the test controls have switched on
  #tick = 0;
  #steppedAt = performance.now();

  constructor(store, botCount) {
    this.store = store;
    reopenClans(this);
    for (const row of data.maps.values()) {
      const map = new GameMap(row);
      this.maps.set(row.id, map);
      ask('populate', this, map);
    }
    addBots(this, botCount);
    this.timer = setInterval(() => this.#step(), TICK_MS);
  }

  get firstMap() {
    return this.maps.values().next().value;
  }

  // What is remembered of a player. Someone new gets a fresh start on the first map, and whoever was here before a part
  // of the game was, a fresh start in that.
  recordOf(username) {
    const record = this.store.players.get(username) ?? {};
    Object.assign(record, { ...newRecord(username, this.firstMap), ...record });
    this.store.players.set(username, record);
    this.store.changed();
    return record;
  }

  // What is remembered of all players, also of those who are away.
  get everybody() {
    return [...this.store.players.values(), ...this.bots.map(({ player }) => player.record)];
  }

  nameIsTaken(displayName, exceptFor) {
    const wanted = displayName.toLowerCase();
    return this.everybody.some((record) => record.username !== exceptFor
      && (record.displayName.toLowerCase() === wanted || record.username.toLowerCase() === wanted));
  }

  // Whoever is told of him once more sees him as he is now.
  profileChanged(username) {
    this.store.changed();
    const player = this.players.get(username);
    if (!player) return;
    player.sendProfile();
    this.tell(player.map, 'onAddPlayer', player.describe(), player);
  }

  removeForGood(username) {
    const player = this.players.get(username);
    if (player) this.leave(player);  // or he could come back to a seat that is kept for him
    player?.client?.leave(4000);
    this.store.players.delete(username);
    ask('removed', this, username);
  }

  enter(player) {
    this.players.set(player.username, player);
    this.tell(player.map, 'onAddPlayer', player.describe(), player);
  }

  leave(player) {
    clearTimeout(player.pauseTimer);
    if (!this.isHere(player)) return;
    this.players.delete(player.username);
    if (!player.isTravelling) Object.assign(player.record, { mapId: player.map.id, x: player.x, y: player.y });
    this.tell(player.map, 'onRemovePlayer', player.username);
    ask('left', player);
    this.store.changed();
  }

  isHere(player) {
    return this.players.get(player.username) === player;
  }

  // He reads why, and his client goes to the login by itself.
  showOut(player, key = this.players.has(player.username) ? 'network.another_device' : 'auth.session.expired') {
    this.leave(player);
    player.send('notify', { type: 'global', key, args: [] });
    player.send('anotherDeviceLogin', {});
    setTimeout(() => player.client.leave(ANOTHER_DEVICE), FAREWELL_MS);
  }

  on(map) {
    return [...this.players.values()].filter((player) => player.map === map);
  }

  // Says something to everyone on a map.
  tell(map, type, payload, except) {
    for (const player of this.players.values()) {
      if (player.map === map && player !== except) player.send(type, payload);
    }
  }

  #step() {
    const now = Date.now();
    const seconds = Math.min((performance.now() - this.#steppedAt) / 1000, LONGEST_STEP_SECONDS);
    this.#steppedAt = performance.now();
    const everythingSteps = this.#tick++ % 2 === 0;
    // Each by itself: a fault on one map stops no other.
    for (const map of this.maps.values()) queueMicrotask(() => this.#stepOn(map, now, seconds, everythingSteps));
  }

  // Where nobody real stands, it rests.
  #stepOn(map, now, seconds, everythingSteps) {
    if (!this.on(map).some((player) => player.client)) {
      map.moves = [];  // who comes next would take their times for the present one
      map.rests = true;
      return;
    }
    if (map.rests) ask('wake', this, map, now);
    map.rests = false;
    for (const bot of this.bots) {
      if (bot.player.map === map) bot.step(seconds, now);
    }
    ask('walk', this, map, now, seconds);
    flushMoves(this, map);
    if (everythingSteps) ask('step', this, map, now);
  }
}
