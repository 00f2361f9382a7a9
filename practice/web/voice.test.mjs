// Voice: who is let into a clan's room, who hears whom, and who has to leave.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { request, TestClient } from '../tests/testClient.mjs';
import { base, control, enter, sleep } from '../tests/testServer.mjs';

const tokenOf = ({ token }) => request(base, 'POST', '/voice/token', { token, body: {} });

// Into the voice room, with a token of its own or an old one.
async function talk(player, voiceToken) {
  const client = new TestClient(base, voiceToken ?? (await tokenOf(player)).body.token);
  await client.join(undefined, 'voice');
  return client;
}

async function member(username, name) {
  const player = await enter(username);
  await control('giveClan', { username, name });
  return player;
}

const hears = (client, text) => client.hear('voice', ({ packet }) => String(packet) === text);

test('a token is for members of a clan, and opens the door once', async () => {
  const ann = await enter('ann');
  const { status, body } = await tokenOf(ann);
  assert.deepEqual([status, body.messageKey], [403, 'voice.no_clan']);
  await control('giveClan', { username: 'ann', name: 'Foxes' });
  const { token, clanName, url } = (await tokenOf(ann)).body;
  assert.deepEqual([clanName, url], ['Foxes', base.replace('http', 'voice+ws')]);
  await talk(ann, token);
  await assert.rejects(talk(ann, token), /invalid token/);
  await control('refuseVoice', { key: 'voice.unavailable' });
  assert.equal((await tokenOf(ann)).body.messageKey, 'voice.unavailable');
  await control('refuseVoice', {});
});

test('members hear each other, and nobody else does', async () => {
  const bob = await talk(await member('bob', 'Owls'));
  const cem = await talk(await member('cem', 'Owls'));
  const eve = await talk(await member('eve', 'Wolves'));
  bob.send('mic', 'live');
  await cem.hear('people', ([person]) => person.name === 'bob' && person.mic === 'live');
  bob.send('voice', Buffer.from('hello'));
  assert.equal((await hears(cem, 'hello')).identity, 'bob');
  await cem.hear('speakers', (speakers) => speakers[0] === 'bob');
  cem.forget();
  await cem.hear('speakers', (speakers) => speakers.length === 0);
  assert.ok(![...eve.heard, ...bob.heard].some(({ type }) => type === 'voice'));
});

test('whoever has a new name goes by it at once', async () => {
  const ida = await member('ida', 'Larks');
  const other = await talk(await member('jon', 'Larks'));
  await talk(ida);
  await request(base, 'POST', '/auth/rename', { token: ida.token, body: { displayName: 'Idabel' } });
  await other.hear('people', ([person]) => person?.name === 'Idabel');
});

test('a second device, a removal and the end of a membership close the room', async () => {
  const dan = await member('dan', 'Bears');
  const first = await talk(dan);
  const second = await talk(dan);
  assert.equal(await first.closed(), 4011);
  await control('removeVoice', { username: 'dan' });
  assert.equal(await second.closed(), 4403);
  const third = await talk(dan);
  await control('giveClan', { username: 'dan', name: 'Herons' });
  assert.equal(await third.closed(), 4403);
});

test('who comes back to his seat is told anew who is there', async () => {
  const [fay, gus] = [await member('fay', 'Crows'), await member('gus', 'Crows')];
  const here = await talk(fay);
  const other = await talk(gus);
  await control('cut', { username: 'fay' });
  await here.closed();
  other.leave();
  await sleep(0.2);
  await here.reconnect();
  assert.deepEqual(await here.hear('people'), []);

  await control('cut', { username: 'fay' });
  await here.closed();
  await control('giveClan', { username: 'fay', name: 'Herons' });
  await sleep(0.2);
  await assert.rejects(here.reconnect(), /4403/, 'he has left the clan meanwhile');
});
