// What players wear to be looked at: an aura, plates behind their own and their clan's name, and wisps round their mount.
// Of auras and plates there are four, the first is the finest. Whoever has none has 0.
const PLAINEST = 4;

export const fineryOf = (rank) => ({
  aura: rank > 0 ? `aura_merit_${rank}` : '', nametag: rank, clanNametag: rank, vfxAnim: rank > 0 ? 1 : 0,
});

export const newRecord = () => fineryOf(0);

export const figure = ({ record: { aura, nametag, clanNametag, vfxAnim } }) => ({ aura, nametag, clanNametag, vfxAnim });

// The next finer one of each, and after the finest none.
export function wearNextFinery({ record, username, map, world }) {
  Object.assign(record, fineryOf(record.nametag === 0 ? PLAINEST : record.nametag - 1));
  world.store.changed();
  const { aura, nametag, clanNametag, vfxAnim } = record;
  world.tell(map, 'vfx_aura', { username, aura });
  world.tell(map, 'vfx_nametag', { username, nametag, clanNametag });
  world.tell(map, 'vfx_anim', { username, vfxAnim });
}
