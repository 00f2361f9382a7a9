// Voice: who is let into a clan's room, who hears whom, and who has to leave.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { DisconnectReason, SessionDescription } from '@livekit/protocol';
import { request } from '../tests/testClient.mjs';
import { ask, base, control, enter, sleep } from '../tests/testServer.mjs';
import { VoiceClient } from '../tests/voiceClient.mjs';

const passOf = async ({ token }) => (await request(base, 'POST', '/voice/token', { token, body: {} })).body;
const talk = async (player) => VoiceClient.join(await passOf(player));

async function member(username, name) {
  const player = await enter(username);
  await control('giveClan', { username, name });
  return player;
}

async function speaker(username, name) {
  const client = await talk(await member(username, name));
  await client.switchMicrophoneOn();
  return client;
}

// One packet may come too early; speech goes on.
async function hears(client, other, text) {
  const speech = setInterval(() => other.say(text), 20);
  const { identity } = await client.hear('voice', (voice) => voice.text === text).finally(() => clearInterval(speech));
  return identity;
}

const isSaid = (identity, fits) => ({ participants: [person] }) => person.identity === identity && fits(person);
const leaves = async (client) => DisconnectReason[(await client.hear('leave')).reason];

test('a pass is for members of a clan, and opens the door until they leave it', async () => {
  const ann = await enter('ann');
  assert.equal((await passOf(ann)).messageKey, 'voice.no_clan');
  await control('giveClan', { username: 'ann', name: 'Foxes' });
  const pass = await passOf(ann);
  assert.deepEqual([pass.clanName, pass.identity], ['Foxes', 'ann']);
  for (let time = 0; time < 2; ++time) (await VoiceClient.join(pass)).leave();
  await assert.rejects(VoiceClient.join({ ...pass, token: `${pass.token}A` }), /401/);
  await control('giveClan', { username: 'ann', name: 'Herons' });
  await assert.rejects(VoiceClient.join(pass), /401/);
  await control('refuseVoice', { key: 'voice.unavailable' });
  assert.equal((await passOf(ann)).messageKey, 'voice.unavailable');
  await control('refuseVoice', {});
});

test('members hear each other, and nobody else does', async () => {
  const bob = await speaker('bob', 'Owls');
  const cem = await talk(await member('cem', 'Owls'));
  const eve = await talk(await member('eve', 'Wolves'));
  assert.equal(await hears(cem, bob, 'hello'), 'bob');
  const isTold = (active) => cem.hear('speakersChanged', ({ speakers: [{ sid, active: now }] }) => cem.people.get(sid).identity === 'bob' && now === active);
  await isTold(true);
  await isTold(false);
  bob.mute(true);
  await cem.hear('update', isSaid('bob', ({ tracks: [track] }) => track?.muted));
  await bob.switchMicrophoneOn();  // anew, as after a break
  await hears(cem, bob, 'again');
  assert.ok(![...eve.heard, ...bob.heard].some(({ type }) => type === 'voice'));
});

test('voices that come and go at the same time are all heard in the end', async () => {
  const names = ['kim', 'lou', 'max', 'nia'];
  const friends = await Promise.all(names.map((name) => speaker(name, 'Terns')));
  await Promise.all(friends.map(async (friend) => {
    for (let time = 0; time < 6; ++time) {
      friend.forget();
      await friend.switchMicrophoneOn();
      await friend.hear('answer');
    }
  }));
  for (const friend of friends) {
    for (const other of friends) if (other !== friend) await hears(friend, other, names[friends.indexOf(other)]);
  }
});

test('whoever has a new name goes by it at once', async () => {
  const ida = await member('ida', 'Larks');
  const other = await talk(await member('jon', 'Larks'));
  await talk(ida);
  await request(base, 'POST', '/auth/rename', { token: ida.token, body: { displayName: 'Idabel' } });
  await other.hear('update', isSaid('ida', ({ name }) => name === 'Idabel'));
});

test('a second device, a removal and the end of a membership close the room', async () => {
  const dan = await member('dan', 'Bears');
  const first = await talk(dan);
  const second = await talk(dan);
  assert.equal(await leaves(first), 'DUPLICATE_IDENTITY');
  await control('removeVoice', { username: 'dan' });
  assert.equal(await leaves(second), 'PARTICIPANT_REMOVED');
  const third = await talk(dan);
  await control('giveClan', { username: 'dan', name: 'Herons' });
  assert.equal(await leaves(third), 'PARTICIPANT_REMOVED');
});

test('whoever floods the room is shown out, and meanwhile everybody else plays on', { timeout: 10_000 }, async () => {
  const pia = await talk(await member('pia', 'Wrens'));
  const ned = await enter('ned');
  const part = (mid) => `m=audio 9 RTP/SAVPF 111\r\na=mid:${mid}\r\na=rtpmap:111 opus/48000/2\r\n`;
  const offerOf = (name) => new SessionDescription({ type: 'offer', sdp: `v=0\r\n${Array.from({ length: 480 }, (unused, i) => part(name + i)).join('')}` });
  const offer = offerOf('');
  pia.line.removeAllListeners('message');  // he listens to no answer
  let isInside = true;
  pia.line.once('close', () => { isInside = false; });
  for (let time = 0; time < 300; ++time) pia.send('offer', offer);
  while (isInside) {
    await ask(ned, 'ping', {}, 'ping');
    await sleep(0.1);
  }

  const quin = await talk(await member('quin', 'Wrens'));
  quin.line.removeAllListeners('message');
  for (const name of ['a', 'b']) quin.send('offer', offerOf(name));  // ever new tracks
  await new Promise((done) => { quin.line.once('close', done); });
});

test('a bad network spoils voices too', async () => {
  const fay = await speaker('fay', 'Crows');
  const gus = await talk(await member('gus', 'Crows'));
  await hears(gus, fay, 'hello');
  await control('silence', { username: 'fay', on: true });
  await fay.say('lost');
  await sleep(0.2);
  await control('silence', { username: 'fay', on: false });
  await control('network', { delay: 300 });
  const started = performance.now();
  await hears(gus, fay, 'late');
  assert.ok(performance.now() - started > 600, 'both ways are long');
  await control('network', {});
  assert.ok(!gus.heard.some(({ type, payload }) => type === 'voice' && payload.text === 'lost'));

  await control('cut', { username: 'fay' });
  await gus.hear('update', isSaid('fay', ({ state }) => state === 3));
});
