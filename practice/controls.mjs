// Test controls, only with --controls: a POST with a JSON body each, answered with {"ok": true} or an error.
//
//   GET  /controls/sessions                                 who is here: username, sessionId, map, position, health
//   POST /controls/push       {username?, type, payload?}   sends any message to a player, or to all
//   POST /controls/sample     {username?, type?}            sends the written sample of a message kind, or of all kinds
//   POST /controls/logs       {username, of}                writes a line of each kind that logs of a "player" or a "clan" know
//   POST /controls/flood      {username, perSecond, seconds}  numbered "ping" texts, in order, as fast as asked
//   POST /controls/spoil      {username, seed, perSecond, seconds}  hostile messages, see spoil.mjs
//   GET  /controls/samples                                  the samples themselves, those without a player's own name
//   POST /controls/silence    {username?, on}               the network stops carrying anything, without closing
//   POST /controls/network    {delay?, jitter?}             milliseconds on every way, in order
//   POST /controls/outages    {seed?, seconds, share?}      the whole line fails now and then, see outages.mjs
//   POST /controls/compare    {username, map, players …}    what a client shows, see truth.mjs; an error names the differences
//   POST /controls/cut        {username}                    breaks the player's connections (the client sees 1006)
//   POST /controls/close      {username, code}              removes the player with a close code (4003, 4011, 4410, 4503 …)
//   POST /controls/end        {signal}                      ends this program: "SIGTERM" as an operator, "SIGKILL" as a crash
//   POST /controls/refuseSeat {code?, text?, on}            every join is refused
//   POST /controls/version    {mustUpdate}                  the version gate asks for this version; "" lets everyone pass
//   POST /controls/bots       {latency?, jitter?}           the bots' own lines, in milliseconds
//   POST /controls/meet       {x, y}                        the bots of that place come together round it; an error until all are there
//   POST /controls/gather     {username, at}                an error until all who are here have come so far in their journeys
//   POST /controls/player     {username, x?, y?, health?, level?, gold?, red_diamond?, green_diamond?}
//                                                           places a player or changes what it has
//   POST /controls/refuse     {username, type}              the player's next request of this type is refused
//   POST /controls/delay      {username, type, seconds?}    the player's next request of this type is answered so late, or
//                                                           never; it is done all the same
//   POST /controls/loseAnswer {path?, seconds?}             the next change asked of a service, or of that path, is done, but
//                                                           its answer is lost, or so late
//   GET  /controls/code?purpose=verify|unlink|forgot&username=…   the code last "mailed"
//
// The parts of the game bring further ones, as `controls`: name → control(world, body, player), the player if the body
// has a `username`.
import express from 'express';
import { delayNext, refuseNext } from './world/answers.mjs';
import { failNowAndThen } from './web/outages.mjs';
import * as parts from './parts.mjs';
import { farewells, samples } from './tests/samples.mjs';
import { samplesOfLines } from './tests/samples/logs.mjs';
import { Spoiler } from './tests/spoil.mjs';
import { findFaults } from './tests/truth.mjs';
import { voiceLineOf } from './web/voice.mjs';
import { log } from './world/logs.mjs';

// Calls with 0, 1, 2 … in time, as often as asked.
function repeat(perSecond, seconds, call) {
  const started = performance.now();
  let number = 0;
  const timer = setInterval(() => {
    const due = Math.min(((performance.now() - started) / 1000) * perSecond, perSecond * seconds);
    while (number < due) call(number++);
    if (number >= perSecond * seconds) clearInterval(timer);
  }, 5);
}

export function addControls(app, world, accounts, network) {
  const router = express.Router();
  const person = (username) => {
    const player = world.players.get(username);
    if (!player?.client) throw new Error(`${username} is not here`);
    return player;
  };
  const linesOf = (username) => [person(username).client.ref, voiceLineOf(username)].filter(Boolean);
  const people = (username) => (username ? [person(username)] : [...world.players.values()].filter(({ client }) => client));
  const act = (name, action) => router.post(`/${name}`, (request, response) => {
    try {
      response.json({ ok: true, ...action(request.body ?? {}) });
    } catch (error) {
      response.status(400).json({ ok: false, error: error.message });
    }
  });

  router.get('/sessions', (request, response) => response.json({
    sessions: people().map(({ username, client, map, x, y, health, takesBatches }) => (
      { username, sessionId: client.sessionId, map: map.id, x, y, health, takesBatches })),
  }));
  router.get('/code', ({ query }, response) => response.json({ code: accounts.lastCode(query.purpose, query.username) ?? null }));

  router.get('/samples', (request, response) => response.json(samples));

  const reached = new Map();  // username → how far
  act('gather', ({ username, at }) => {
    reached.set(username, at);
    if (people().some((player) => reached.get(player.username) !== at)) throw new Error('others are on their way');
  });

  act('push', ({ username, type, payload }) => people(username).forEach((player) => player.send(type, payload)));
  act('sample', ({ username, type }) => {
    const types = type ? [type] : Object.keys(samples).filter((kind) => !farewells.includes(kind));
    for (const player of people(username)) {
      for (const kind of types) {
        if (!Object.hasOwn(samples, kind)) throw new Error(`there is no sample of "${kind}"`);
        player.send(kind, typeof samples[kind] === 'function' ? samples[kind](player) : samples[kind]);
      }
    }
    return { types };
  });
  act('logs', ({ username, of }) => {
    for (const [type, args] of Object.entries(samplesOfLines[of])) log(world, person(username).record, type, args);
  });
  act('flood', ({ username, perSecond, seconds }) => {
    const player = person(username);
    repeat(perSecond, seconds, (number) => player.send('ping', String(number)));
  });
  act('spoil', ({ username, seed = 1, perSecond = 100, seconds }) => {
    person(username);
    const spoiler = new Spoiler(seed);
    repeat(perSecond, seconds, (number) => {
      const player = world.players.get(username);
      if (!player?.client) return;  // it may come back
      const { type, payload, bytes } = spoiler.next(player);
      if (bytes) player.client.raw(bytes);
      else player.send(type, payload);
    });
  });
  act('silence', ({ username, on }) => { for (const line of username ? linesOf(username) : [null]) network.setSilent(Boolean(on), line); });
  act('network', ({ delay = 0, jitter = 0 }) => { Object.assign(network, { delayMs: delay, jitterMs: jitter }); });
  act('outages', ({ seed = Date.now() % 100000, seconds, share = 0.05 }) => {
    console.log(`outages with seed ${seed}`);
    failNowAndThen(network, { seed, seconds, share });
  });
  act('compare', (shown) => {
    const faults = findFaults(person(shown.username), shown);
    if (faults.length > 0) throw new Error(faults.join('; '));
  });
  act('cut', ({ username }) => { for (const line of linesOf(username)) network.cut(line); });
  act('close', ({ username, code }) => { person(username).client.leave(code); });
  act('end', ({ signal }) => { setTimeout(() => process.kill(process.pid, signal), 50); });  // once this is answered
  act('refuseSeat', ({ on, code = 503, text = 'refused' }) => { world.tests.refuseSeat = on ? { code, text } : null; });
  act('refuse', ({ username, type }) => { refuseNext(person(username), type); });
  act('delay', ({ username, type, seconds }) => { delayNext(person(username), type, seconds); });
  act('loseAnswer', ({ path, seconds }) => { world.tests.late = { path, seconds }; });
  act('version', ({ mustUpdate }) => { world.tests.mustUpdate = mustUpdate; });
  act('bots', ({ latency, jitter }) => {
    for (const bot of world.bots) Object.assign(bot, { latency: latency ?? bot.latency, jitter: jitter ?? bot.jitter });
  });

  act('meet', ({ x, y }) => {
    const near = world.bots.filter(({ home }) => Math.hypot(home.x - x, home.y - y) < 30);
    const late = near.filter((bot, i) => {
      const angle = (2 * Math.PI * i) / near.length;
      return !bot.meet({ x: x + 2.6 * Math.cos(angle), y: y + 4.5 * Math.sin(angle) });
    });
    if (late.length > 0) throw new Error(`${late.map(({ player }) => player.username).join(', ')} on the way`);
  });

  act('player', ({ username, x, y, health, ...own }) => {
    const player = person(username);
    for (const key of ['level', 'gold', 'red_diamond', 'green_diamond']) {
      if (key in own) player.record[key] = own[key];
    }
    player.refreshStats();
    if (health !== undefined) player.health = health;
    player.tellStats();
    if (x !== undefined && y !== undefined) player.moveTo(x, y);
  });
  for (const { controls } of Object.values(parts)) {
    for (const [name, change] of Object.entries(controls ?? {})) {
      act(name, (body) => change(world, body, body.username && person(body.username)));
    }
  }

  app.use('/controls', router);
}
