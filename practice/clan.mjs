// Clans. Bots have theirs; nobody else can found one yet.
const sendClan = (player) => player.send('clan_info', { hasClan: false });

export const replay = [{ progress: 0.6, step: 'clan', tell: sendClan }];

export const newRecord = () => ({ clanName: '' });

export const figure = ({ record: { clanName } }) => ({ clanName, clanRank: clanName === '' ? '' : 'member' });

export const answers = { getPlayerClan: (world, player) => sendClan(player) };
