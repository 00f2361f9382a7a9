// Who has earned most war merit, alone and as a clan. A clan has what its members have, and shows the best of them.
import { avatarOf } from './equipment.mjs';

const MOST = 10;

function rankedPlayers({ store, bots }) {
  const records = [...store.players.values(), ...bots.map(({ player }) => player.record)];
  return records.sort((one, other) => other.warMerit - one.warMerit).map((record, place) => ({ ...record, rank: place + 1 }));
}

function rankedClans(players) {
  const clans = new Map();
  for (const player of players.filter(({ clanName }) => clanName)) {
    const { clanName, warMerit } = player;
    const clan = clans.get(clanName) ?? { clanName, clanWarMerit: 0, avatar: avatarOf(player) };
    clan.clanWarMerit += warMerit;
    clans.set(clanName, clan);
  }
  return [...clans.values()].sort((one, other) => other.clanWarMerit - one.clanWarMerit).map((clan, place) => ({ ...clan, rank: place + 1 }));
}

export const answers = {
  get_leaderboard(world, player, { type }) {
    const players = rankedPlayers(world);
    if (type === 'clan') {
      const clans = rankedClans(players);
      const own = clans.find(({ clanName }) => clanName === player.record.clanName);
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
