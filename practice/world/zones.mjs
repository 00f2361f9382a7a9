// Zones: who stands in a safe one, who in the circle of an invasion boss, and the rest that a village gives.
const HEAL_SECONDS = 2;
const HEAL_SHARE = 0.12;

const describe = ({ safezone }) => ({ inside: Boolean(safezone), zoneName: safezone?.name ?? '' });

export const info = (player) => ({ safeZone: describe(player) });

function sendZones(player) {
  player.send('safezone_list', { mapId: player.map.id, zones: player.map.safezones });
}

// What a newcomer and the others must know of each other: protection belongs to each player. Who comes back may
// remember one who has left a safe zone meanwhile.
function sendProtection(player) {
  const others = player.world.on(player.map);
  for (const other of others) {
    player.send('safezone_state', { username: other.username, ...describe(other) });
    player.send('shield_state', other.describeShield());
  }
  player.world.tell(player.map, 'safezone_state', { username: player.username, ...describe(player) }, player);
  player.world.tell(player.map, 'shield_state', player.describeShield(), player);
  const now = Date.now();
  player.send('invasion_zone_snapshot', {
    usernames: others.filter((other) => other.inInvasionZone).map(({ username }) => username),
    corpses: player.map.corpses.filter(({ until }) => until > now).map(({ until, ...corpse }) => ({ ...corpse, remainMs: until - now })),
  });
}

export const replay = [{ progress: 0.8, step: 'world', tell: sendZones }, { progress: 0.96, tell: sendProtection }];

export function step(world, map, now) {
  map.corpses = map.corpses.filter(({ until }) => until > now);
  const invaders = [...map.monsters.values()].filter(({ row }) => row.type === 'invasion_boss');
  const circles = [...map.corpses, ...invaders.map(({ x, y, row }) => ({ x, y, radius: row.range }))];
  for (const player of world.on(map)) {
    player.endShieldInTime(now);
    const safezone = map.safezoneAt(player.x, player.y) ?? null;
    if (safezone !== player.safezone) {
      player.safezone = safezone;
      world.tell(map, 'safezone_state', { username: player.username, ...describe(player) });
    }
    const inside = circles.some(({ x, y, radius }) => Math.hypot(x - player.x, y - player.y) <= radius);
    if (inside !== player.inInvasionZone) {
      player.inInvasionZone = inside;
      world.tell(map, 'invasion_zone_state', { username: player.username, inside });
    }
    if (safezone && !player.isDead && player.health < player.stats.maxHealth && now >= (player.healAt ?? 0)) {
      player.healAt = now + HEAL_SECONDS * 1000;
      const before = player.health;
      player.health += player.stats.maxHealth * HEAL_SHARE;
      world.tell(map, 'clan_heal', { username: player.username, heal: player.health - before, health: player.health, maxHealth: player.stats.maxHealth });
    }
  }
}

export const controls = {
  // {username, seconds}: a shield like the one after a fall.
  shield(world, { seconds }, player) {
    player.shieldFor(seconds);
  },
};
