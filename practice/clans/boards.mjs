// Who has earned most war merit, alone and as a clan. A clan has what its members have and what it has earned itself, and
// shows the best of them.
import { clanOf, clanWith } from './clans.mjs';
import { avatarOf } from '../things/equipment.mjs';

const MOST = 10;

const ranked = (rows, merit) => rows.sort((one, other) => other[merit] - one[merit]).map((row, place) => ({ ...row, rank: place + 1 }));

function rankedClans(world, players) {
  const clans = new Map();
  for (const player of players) {
    const clan = clanWith(world, player.username);
    if (!clan) continue;
    const row = clans.get(clan.name) ?? { clanName: clan.name, clanWarMerit: clan.merit, avatar: avatarOf(player) };
    row.clanWarMerit += player.warMerit;
    clans.set(clan.name, row);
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
