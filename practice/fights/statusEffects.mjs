// What a blow leaves behind: a stun, which holds its victim for a while, and poison, which hurts by drops. Players and pets
// suffer from both.
const POISON_MS = 1500;  // longer than until the next drop of it

const nameOf = ({ username, id }) => (username ? { targetKind: 'player', targetId: username } : { targetKind: 'pet', targetId: id });

const tellState = (victim, effect, durationMs) => victim.world.tell(victim.map, 'status_effect_state', {
  effect, ...nameOf(victim), active: durationMs > 0, durationMs,
});

// Players' own clients hold them. The end of an earlier stun must not cut a later one short.
export function stun(victim, seconds) {
  const until = Date.now() + seconds * 1000;
  victim.stunnedUntil = until;
  tellState(victim, 'stun', seconds * 1000);
  setTimeout(() => {
    if (victim.stunnedUntil === until) tellState(victim, 'stun', 0);
  }, seconds * 1000);
}

// A drop of it. `wound` takes the health.
export function poison(victim, damage, wound) {
  tellState(victim, 'poison', POISON_MS);
  wound({ damage });
  const { health, maxHealth } = victim.describe();
  victim.world.tell(victim.map, 'status_effect_hit', { effect: 'poison', ...nameOf(victim), damage, health, maxHealth });
}
