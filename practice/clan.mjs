// Clans. Nobody can found one yet.
const sendClan = (player) => player.send('clan_info', { hasClan: false });

export const replay = [{ progress: 0.6, step: 'clan', tell: sendClan }];

export const figure = () => ({ clanName: '', clanRank: '', clanNametag: 0 });

export const answers = { getPlayerClan: (world, player) => sendClan(player) };
