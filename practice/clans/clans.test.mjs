// Clans: who may found, invite, lead, remove and leave, and what everybody hears of it.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, startServer, stopServer } from '../tests/testServer.mjs';

const idOf = (username) => `db-${username}`;
const clan = (client) => ask(client, 'getPlayerClan', {}, 'clan_info');
const ranks = async (client) => Object.fromEntries((await clan(client)).members.map(({ username, rank }) => [username, rank]));
const act = (client, type, about) => ask(client, type, about, 'clan_member_action_result');

async function invite(inviter, guest, targetUsername, accepted) {
  guest.forget();
  assert.deepEqual(await ask(inviter, 'clanInviteRequest', { targetUsername }, 'clan_invite_result'), { success: true, message: '' });
  const { clanId } = await guest.hear('clan_invite_received');
  guest.send('clanInviteRespond', { clanId, accepted });
  return (await inviter.hear('clan_invite_respond_result')).success;
}

test('whoever has 100 green diamonds and a good name founds a clan, which everybody sees', async () => {
  const [ada, bob] = [await enter('ada'), await enter('bob')];
  const found = (client, name) => ask(client, 'createClan', { name, description: '' }, 'clan_result');
  assert.equal((await clan(ada)).hasClan, false);
  for (const name of ['ab', 'a'.repeat(21), 'two words', 'Rừng', 7]) assert.equal((await found(ada, name)).message, 'clan_name_invalid');
  await control('player', { username: 'ada', green_diamond: 99 });
  assert.equal((await found(ada, 'Foxes')).message, 'not_enough_green_diamond');
  await control('player', { username: 'ada', green_diamond: 100 });
  const { success, newGreenDiamond, clan: founded } = await found(ada, 'Foxes');
  assert.deepEqual([success, newGreenDiamond, founded.name, founded.memberCount], [true, 0, 'Foxes', 1]);
  assert.equal((await bob.hear('remote_player_clan_update')).clanName, 'Foxes');
  assert.equal((await found(bob, 'fOXES')).message, 'clan_name_taken');
  const other = await enter('cora');
  assert.equal((await other.hear('load_other_player')).ada.clanName, 'Foxes');
});

test('the invited join or decline; members can\'t invite, and who has left waits', async () => {
  const [dora, emil, fay] = [await enter('dora'), await enter('emil'), await enter('fay')];
  await control('giveClan', { username: 'dora', name: 'Owls' });
  assert.equal(await invite(dora, emil, 'emil', false), false);
  assert.equal((await clan(emil)).hasClan, false);
  dora.forget();
  assert.equal(await invite(dora, emil, 'emil', true), true);
  await dora.hear('clan_info', ({ members }) => members.length === 2);
  const refusal = async (client, targetUsername) => (await ask(client, 'clanInviteRequest', { targetUsername }, 'clan_invite_result')).message;
  assert.equal(await refusal(emil, 'fay'), 'clan_rank_too_low');
  assert.equal(await refusal(dora, 'emil'), 'clan_has_one');
  assert.equal((await act(emil, 'clanLeaveRequest', {})).success, true);
  const { lockedUntil } = await ask(dora, 'clanJoinLockQuery', { username: 'emil' }, 'clan_join_lock_state');
  assert.ok(lockedUntil > Date.now());
  assert.equal(await refusal(dora, 'emil'), 'clan_join_locked');
  fay.send('clanInviteRespond', { clanId: (await clan(dora)).clan.id, accepted: true });  // nobody asked
  assert.equal((await fay.hear('clan_invite_respond_result')).message, 'clan_invite_gone');
  await ask(dora, 'clanInviteRequest', { targetUsername: 'fay' }, 'clan_invite_result');
  assert.equal((await ask(fay, 'request_replay', undefined, 'clan_invite_received')).clanName, 'Owls');  // her answer may be lost
});

test('ranks decide who may promote, remove, hand over and disband', async () => {
  const [gus, hal, ida] = [await enter('gus'), await enter('hal'), await enter('ida')];
  for (const username of ['gus', 'hal', 'ida']) await control('giveClan', { username, name: 'Wolves' });
  const to = (username, more) => ({ targetPlayerId: idOf(username), ...more });
  assert.equal((await act(hal, 'clanKickMember', to('ida'))).message, 'clan_rank_too_low');
  assert.equal((await act(gus, 'clanSetRank', to('hal', { newRank: 'leader' }))).success, false);
  assert.equal((await act(gus, 'clanSetRank', to('hal', { newRank: 'deputy' }))).success, true);
  await hal.hear('clan_info', ({ myRank }) => myRank === 'deputy');
  assert.equal((await act(hal, 'clanKickMember', to('gus'))).success, false);
  assert.equal((await act(hal, 'clanKickMember', to('ida'))).success, true);
  await ida.hear('clan_kicked');
  assert.equal((await act(gus, 'clanLeaveRequest', {})).message, 'clan_leader_stays');
  hal.forget();
  assert.equal((await act(gus, 'clanTransferLeaderRequest', to('hal'))).success, true);
  assert.equal((await hal.hear('clan_member_action_result')).action, 'transfer_leader_received');
  assert.deepEqual(await ranks(gus), { gus: 'deputy', hal: 'leader' });
  assert.equal((await act(gus, 'clanDisbandRequest', {})).success, false);
  assert.equal((await act(hal, 'clanDisbandRequest', {})).success, true);
  await gus.hear('clan_kicked');
  assert.equal((await clan(gus)).hasClan, false);
});

test('a clan outlives the server, and its members see who is here', async () => {
  await enter('jan');
  await enter('kim');
  for (const username of ['jan', 'kim']) await control('giveClan', { username, name: 'Herons' });
  await stopServer();
  await startServer();
  const jan = await enter('jan');
  const isHere = async () => (await clan(jan)).members.find(({ username }) => username === 'kim').isOnline;
  assert.equal(await isHere(), false);
  const kim = await enter('kim');
  assert.equal((await jan.hear('clan_member_status_changed', ({ username }) => username === 'kim')).isOnline, true);
  assert.equal(await isHere(), true);
  jan.forget();
  kim.leave();
  assert.equal((await jan.hear('clan_member_status_changed')).isOnline, false);
});
