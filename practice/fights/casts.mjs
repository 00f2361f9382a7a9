// Casts: blows that a monster announces. A mark on the ground tells where each will land, and whoever still stands there
// then is hurt. Each kind's own stand in monsters.json.
import { between } from '../world/chance.mjs';
import { distance, hurt, strike } from './combat.mjs';
import * as data from '../world/data.mjs';
import { Monster } from './monsters.mjs';
import { poison, stun } from './statusEffects.mjs';

const GROUND_RATIO = 0.5;       // a circle on the ground is seen half as high as wide
const REST_SECONDS = [2.5, 5];  // between two casts of a monster
const SCATTER = 2.6;            // how far further zones lie from the first, which is under the target
const STUN_SECONDS = 2;

// What will happen on a map, and when. What should have happened while nobody was there does not.
export const populate = (world, map) => { map.upcoming = []; };
const later = (map, seconds, happen) => map.upcoming.push({ at: Date.now() + seconds * 1000, happen });

let count = 0;

class Cast {
  constructor(caster, row, target) {
    const { id, world, map } = caster;
    const { x, y } = row.shape === 'ring' ? caster : target;
    Object.assign(this, { caster, row, world, map, centre: row.follows ? caster : { x, y } });
    this.name = { fx: row.skill, castId: `cast_${++count}`, sourceKind: 'monster', sourceId: id };
    this.zones = Array.from({ length: row.zones ?? 1 }, (_, index) => (
      index === 0 ? { x, y } : { x: x + between(-SCATTER, SCATTER), y: y + between(-SCATTER, SCATTER) }));
  }

  begin() {
    const { row, map, zones, centre: { x, y } } = this;
    const { shape = 'disc', radius, telegraphMs = 0 } = row;
    const lasts = shape === 'pool' || shape === 'storm';
    const size = lasts ? { poolRadius: radius, durationMs: row.seconds * 1000, anchorId: row.follows ? this.caster.id : '' }
      : shape === 'ring' ? { ringRadius: radius, ringBand: row.band } : { zoneRadius: radius, zones };
    this.world.tell(map, 'vfx_cast', {
      ...this.name, type: 'skill', visual: row.visual ?? '', shape, x, y, telegraphMs, groundRatio: GROUND_RATIO, wave: 0, ...size,
    });
    if (lasts) later(map, 1, () => this.#last(row.seconds));
    else later(map, telegraphMs / 1000, () => this.#land());
  }

  // Those who stand so far from a point of the ground.
  #players(point, isThere) {
    return this.world.on(this.map).filter((player) => !player.isBot && !player.isDead && !player.safezone
      && isThere(Math.hypot(player.x - point.x, (player.y - point.y) / GROUND_RATIO)));
  }

  #land() {
    const { row: { shape, radius, band }, centre, zones } = this;
    const struck = shape === 'ring' ? this.#players(centre, (away) => Math.abs(away - radius) <= band / 2)
      : [...new Set(zones.flatMap((zone) => this.#players(zone, (away) => away <= radius)))];
    this.#hit(struck);
    if (shape === 'strike') struck.forEach((player) => stun(player, STUN_SECONDS));
  }

  // Once a second, until its time is over or the monster above it has fallen.
  #last(seconds) {
    const { row, map, caster } = this;
    if (seconds <= 0 || (row.follows && !map.monsters.has(caster.id))) return;
    const inside = this.#players(this.centre, (away) => away <= row.radius);
    if (row.shape === 'pool') inside.forEach((player) => poison(player, row.damage, (hit) => this.#hurt(player, hit)));
    else this.#hit(inside);
    later(map, 1, () => this.#last(seconds - 1));
  }

  #hit(players) {
    const { caster, row, world, map } = this;
    if (players.length === 0) return;
    const victims = players.map((player) => {
      const { damage, isCrit } = strike({ ...caster.stats, atk: row.damage }, player.stats);
      return { username: player.username, damage, isCrit, reflect: 0 };
    });
    world.tell(map, 'vfx_hit', { ...this.name, victims });
    players.forEach((player, index) => this.#hurt(player, { damage: victims[index].damage, isCrit: victims[index].isCrit }));
  }

  #hurt(player, hit) {
    const { name, id } = this.caster.row;
    hurt(player, hit, { name, kind: id });
  }
}

export function step(world, map, now) {
  const due = map.upcoming.filter(({ at }) => now >= at);
  map.upcoming = map.upcoming.filter(({ at }) => now < at);
  for (const { at, happen } of due) if (now - at < 1000) happen();

  for (const monster of map.monsters.values()) {
    const { target, row: { casts } } = monster;
    if (!casts) continue;
    if (!target) monster.castAt = now + between(...REST_SECONDS) * 1000;
    if (!target || now < monster.castAt) continue;
    monster.castAt = now + between(...REST_SECONDS) * 1000;
    new Cast(monster, casts[Math.floor(Math.random() * casts.length)], target).begin();
  }
}

export const controls = {
  // {username, skill}: this cast at the player, now, by the nearest monster that knows it, or by an unseen one.
  cast(world, { skill }, player) {
    const knows = (row) => row.casts?.find((cast) => cast.skill === skill);
    const kind = [...data.monsters.values()].find(knows);
    if (!kind) throw new Error(`no monster knows "${skill}"`);
    const [caster] = [...player.map.monsters.values()].filter(({ row }) => knows(row))
      .sort((one, other) => distance(one, player) - distance(other, player));
    new Cast(caster ?? new Monster(world, player.map, kind, { x: player.x, y: player.y, radius: 0 }), knows(caster?.row ?? kind), player).begin();
  },
};
