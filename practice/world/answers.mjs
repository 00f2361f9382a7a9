// How the parts of the game are asked: each for what it adds to a player, a map or the clock, and one for its answer to a message.

let parts = {};

// Once, at the start: all of them.
export const play = (all) => { parts = all; };

// Calls what the parts export under a name, and returns what each of them says.
export function ask(name, ...details) {
  return Object.values(parts).filter((part) => part[name]).map((part) => part[name](...details));
}

// The same for parts that say an object: all of them in one.
export const gather = (name, ...details) => Object.assign({}, ...ask(name, ...details));

// Who is told everything hears of it in this order, however the parts are listed.
export const replay = () => Object.values(parts).flatMap((part) => part.replay ?? []).sort((one, other) => one.progress - other.progress);

const table = (name) => new Map(Object.values(parts).flatMap((part) => Object.entries(part[name] ?? {})));

const VALUES_AT_MOST = 5000;  // in a message: some answers look for each of them

// A message as a file would keep it, so that all of it can be saved: numbers of 64 bits become ordinary ones.
function savable(message) {
  let values = 0;
  const text = JSON.stringify([message], (key, value) => {
    if (++values > VALUES_AT_MOST) throw new RangeError('it is too long');
    return typeof value === 'bigint' ? Number(value) : value;
  });
  return JSON.parse(text)[0] ?? {};
}

let answers = null;
const reported = new Set();

export function hear(world, player, type, message) {
  const delay = player.delays.get(type);
  if (!delay) return answer(world, player, type, message);
  delay.requests.push(message);
  if (delay.requests.length > 1) return;  // those that follow wait their turn
  const answerAll = () => {
    player.delays.delete(type);
    for (const request of delay.requests) answer(world, player, type, request);
  };
  if (delay.seconds === undefined) player.withoutHearing(answerAll);
  else setTimeout(answerAll, delay.seconds * 1000);
}

// One broken message costs itself and nothing else; a kind of message is reported once, or its sender could fill the
// disk. What nobody answers yet is ignored.
function answer(world, player, type, message) {
  answers ??= table('answers');
  try {
    if (player.refuses.delete(type)) table('refusals').get(type)(player, savable(message));
    else answers.get(type)?.(world, player, savable(message));
  } catch (error) {
    if (!reported.has(type)) console.error(`"${type}" from ${player.username} failed:`, error);
    reported.add(type);
  }
}

// The answer to a player's next request of this type comes late, or never: what it asked for is done all the same. For tests.
export const delayNext = (player, type, seconds) => { player.delays.set(type, { seconds, requests: [] }); };

// The next request of this type from a player is refused, for tests.
export function refuseNext(player, type) {
  if (!table('refusals').has(type)) throw new Error(`"${type}" is never refused`);
  player.refuses.add(type);
}
