// Voice: the members of a clan who talk hear each other.
import { Refusal, refuse, routesBelow, withAccount } from './accounts.mjs';
import { clanWith } from '../clans/clans.mjs';

const roomOf = (clan) => `clan-${clan.id}`;

let loading = null;  // the voice service: who asks first has it loaded
let service = null;  // and here it is

// The others know somebody by the name on the clan's page, and mute by it.
function placeOf(world, username) {
  const clan = clanWith(world, username);
  return clan && { room: roomOf(clan), name: world.everybody.find((record) => record.username === username).displayName };
}

// One person alone can try everything: a bot of the clan repeats what it hears.
const echoIn = (world, room) => world.bots.map(({ player }) => player.username).find((username) => placeOf(world, username)?.room === room);

// It takes a quarter of a second to load, and most never talk.
async function load(world, host, network) {
  const { VoiceService } = await import('./voiceService.mjs');
  service = new VoiceService({ placeOf: (username) => placeOf(world, username), echoIn: (room) => echoIn(world, room), network });
  await service.listen(host);
}

export function addVoiceRoutes(app, accounts, world, host, network) {
  const route = routesBelow('/voice', app, world);
  route('post', '/token', withAccount(accounts)(async ({ username }, body, request) => {
    if (world.tests.refusesVoice) throw world.tests.refusesVoice;
    await (loading ??= load(world, host, network));
    const clan = clanWith(world, username) ?? refuse(403, 'voice.no_clan');
    return {
      url: `ws://${request.hostname}:${service.port}`, room: roomOf(clan), clanId: clan.id, clanName: clan.name, identity: username,
      ...service.newToken(username),
    };
  }));
}

export const controls = {
  // {status?, key?}: tokens are refused from now on; without either they are given again.
  refuseVoice(world, { status, key }) {
    world.tests.refusesVoice = status || key ? new Refusal(status ?? 403, key ?? '', 'refused') : null;
  },
  // {username}: somebody is removed from the voice room.
  removeVoice(world, body, { username }) { service.remove(username); },
};

// For tests that break it.
export const voiceLineOf = (username) => service?.lineOf(username);
