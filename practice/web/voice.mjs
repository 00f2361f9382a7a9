// Voice: the members of a clan who talk hear each other. The server passes their packets on and knows nothing of what
// they hold.
import crypto from 'node:crypto';
import { Room, ServerError } from '@colyseus/core';
import { Refusal, refuse, routesBelow, withAccount } from './accounts.mjs';
import { clanOf, clanWith } from '../clans/clans.mjs';
import { ANOTHER_DEVICE, keepSeat } from '../world/seats.mjs';

const TOKEN_MS = 60_000;
const REMOVED = 4403;
const MESSAGES_PER_SECOND = 1000;  // what was said in a dead spot of the network comes at once
const LARGEST_PACKET = 1500;
const LOOK_AROUND_MS = 100;
const PAUSE_MS = 300;              // whoever is silent for so long does not speak any more
const ECHO_MS = 2000;
const MICS = ['none', 'muted', 'live'];

const tokens = new Map();  // token → { username, clanId, until }
const people = new Map();  // username → who talks: { identity, name, clanId, mic, spokeAt, client }, a bot without a client

const inClan = (clanId) => [...people.values()].filter((person) => person.clanId === clanId);
const isSpeaking = (person) => Boolean(person) && Date.now() - person.spokeAt < PAUSE_MS;
const describe = ({ identity, name, mic }) => ({ identity, name, mic });

// Everybody is told of everybody else.
function tellPeople(clanId) {
  const group = inClan(clanId);
  for (const person of group) person.client?.send('people', group.filter((other) => other !== person).map(describe));
}

export function addVoiceRoutes(app, accounts, world) {
  const route = routesBelow('/voice', app, world);
  route('post', '/token', withAccount(accounts)(({ username }, body, request) => {
    if (world.tests.refusesVoice) throw world.tests.refusesVoice;
    const clan = clanWith(world, username) ?? refuse(403, 'voice.no_clan');
    const token = crypto.randomBytes(32).toString('base64url');
    const until = Date.now() + TOKEN_MS;
    tokens.set(token, { username, clanId: clan.id, until });
    return {
      url: `voice+ws://${request.headers.host}`, token, room: `clan-${clan.id}`, clanId: clan.id, clanName: clan.name, identity: username,
      expiresAt: new Date(until).toISOString(),
    };
  }));
}

// It opens the door once.
function take(token) {
  const pass = tokens.get(token);
  tokens.delete(token);
  if (!pass || pass.until < Date.now()) throw new ServerError(401, 'invalid token');
  return pass;
}

// One person alone can try everything: a bot of the clan repeats what it hears, one voice at a time.
function letBotListen(world, clanId) {
  const bot = world.bots.find(({ player }) => clanOf(player)?.id === clanId)?.player;
  if (!bot || people.has(bot.username)) return;
  people.set(bot.username, { identity: bot.username, name: bot.record.displayName, clanId, mic: 'live', spokeAt: 0 });
  tellPeople(clanId);
}

function repeat(person, packet) {
  const bot = inClan(person.clanId).find(({ client }) => !client);
  if (!bot || (bot.hears !== person && isSpeaking(bot.hears))) return;
  bot.hears = person;
  setTimeout(() => passOn(bot, packet), ECHO_MS);
}

function passOn(person, packet) {
  person.spokeAt = Date.now();
  for (const other of inClan(person.clanId)) {
    if (other !== person) other.client?.send('voice', { identity: person.identity, packet });
  }
}

// The others know it from the clan's page, and mute by it.
function followName(world, person) {
  const { displayName } = world.store.players.get(person.identity);
  if (person.name === displayName) return;
  person.name = displayName;
  tellPeople(person.clanId);
}

function lookAround(world) {
  for (const [token, { until }] of tokens) if (until < Date.now()) tokens.delete(token);
  for (const person of [...people.values()]) {
    const { identity, clanId, client } = person;
    if (clanWith(world, identity)?.id !== clanId) {
      client?.leave(REMOVED);
      forget(person);
    } else if (client) {
      followName(world, person);
      letBotListen(world, clanId);
      const speakers = inClan(clanId).filter(isSpeaking).map((other) => other.identity);
      if (String(speakers) !== person.toldSpeakers) client.send('speakers', speakers);
      person.toldSpeakers = String(speakers);
    }
  }
}

function forget(person) {
  if (people.get(person.identity) !== person) return;
  people.delete(person.identity);
  tellPeople(person.clanId);
}

export function defineVoiceRoom(world) {
  return class VoiceRoom extends Room {
    autoDispose = false;
    patchRate = null;
    maxMessagesPerSecond = MESSAGES_PER_SECOND;

    static async onAuth(token, options) {
      return take(options.token);
    }

    onCreate() {
      setInterval(lookAround, LOOK_AROUND_MS, world).unref();
      this.onMessage('mic', ({ userData: person }, mic) => {
        if (!MICS.includes(mic) || mic === person.mic) return;
        person.mic = mic;
        tellPeople(person.clanId);
      });
      this.onMessage('voice', ({ userData: person }, packet) => {
        if (!(packet instanceof Uint8Array) || packet.length > LARGEST_PACKET) return;
        passOn(person, packet);
        repeat(person, packet);
      });
    }

    onJoin(client, options, { username, clanId }) {
      people.get(username)?.client.leave(ANOTHER_DEVICE);
      const person = { identity: username, name: world.recordOf(username).displayName, clanId, mic: 'none', spokeAt: 0, client };
      client.userData = person;
      people.set(username, person);
      tellPeople(clanId);
    }

    onDrop(client, code) {
      keepSeat(this, client, code);
    }

    onReconnect(client) {
      const person = client.userData;
      // Meanwhile another device took his place, or he left the clan.
      if (people.get(person.identity) !== person) return client.leave(people.has(person.identity) ? ANOTHER_DEVICE : REMOVED);
      Object.assign(person, { client, toldSpeakers: null });
      tellPeople(person.clanId);
    }

    onLeave({ userData: person }) {
      forget(person);
    }
  };
}

export const controls = {
  // {status?, key?}: tokens are refused from now on; without either they are given again.
  refuseVoice(world, { status, key }) {
    world.tests.refusesVoice = status || key ? new Refusal(status ?? 403, key ?? '', 'refused') : null;
  },
  // {username}: somebody is removed from the voice room.
  removeVoice(world, body, { username }) { people.get(username).client.leave(REMOVED); },
};

// For tests that break it.
export const voiceLineOf = (username) => people.get(username)?.client;
