// Skins and outfits. Nobody owns one yet.
export const replay = [
  { progress: 0.45, step: 'skins', tell: (player) => player.send('player_skins', { skins: [] }) },
  { progress: 0.5, step: 'outfits', tell: (player) => player.send('player_outfits', { outfits: [] }) },
];

export const figure = () => ({ aura: '', nametag: 0, vfxAnim: 0 });
