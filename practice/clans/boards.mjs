// Who has earned most war merit, alone and as a clan. A clan has what its members have, and shows the best of them.
import { clanOf, clanWith } from './clans.mjs';
import { avatarOf } from '../things/equipment.mjs';

const MOST = 10;

const ranked = (rows, merit) => rows.sort((one, other) => other[merit] - one[merit]).map((row, place) => ({ ...row, rank: place + 1 }));

function rankedClans(world, players) {
  const clans = new Map();
  for (const player of players) {
    const clanName = clanWith(world, player.username)?.name;
    if (!clanName) continue;
    const clan = clans.get(clanName) ?? { clanName, clanWarMerit: 0, avatar: avatarOf(player) };
    clan.clanWarMerit += player.warMerit;
    clans.set(clanName, clan);
  }
  return ranked([...clans.values()], 'clanWarMerit');
}

export const answers = {
  get_leaderboard(world, player, { type }) {
    const players = ranked(world.everybody, 'warMerit');
    if (type === 'clan') {
      const clans = rankedClans(world, players);
      const own = clans.find(({ clanName }) => clanName === clanOf(player)?.name);
      return player.send('leaderboard_result', {
        type, players: [], clans: clans.slice(0, MOST), myRank: own?.rank ?? 0, myMerit: own?.clanWarMerit ?? 0, myClanAvatar: own?.avatar ?? null,
      });
    }
    player.send('leaderboard_result', {
      type: 'player', clans: [], myRank: players.find(({ username }) => username === player.username).rank, myMerit: player.record.warMerit,
      players: players.slice(0, MOST).map(({ rank, username, displayName, warMerit, ...own }) => (
        { rank, username, displayName, warMerit, avatar: avatarOf(own) })),
    });
  },
};
