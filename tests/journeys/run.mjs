// Plays journeys: each *.journey beside this file is a script for the real program, with a practice server of its
// own. All run side by side; a failed one shows its log and leaves a picture.
//
//   node tests/journeys/run.mjs --game PROGRAM --pictures DIR [--only NAME] [--jobs N]
//
// The first lines of a journey may set `# seconds: 120`, `# options: --lang vi --size 1080x1920`,
// `# server: --bots 5` and `# players: 2` (the same script for each, with {player} as its number and {other} as the next
// one's). A server that a journey ends is started again where it was, and so is a game that it kills. With `# voices: yes`
// each player's microphone and loudspeaker are files: all of them talk without end, and `hear` and `silence` tell what
// arrives. A journey fails if the game's log has an error or misses a text or a picture, but for lines in which
// `# expects: REGEX` finds something. One with `# by hand: yes` is long, and is played only if it is the very NAME.
import { spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, mkdirSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { cpus, tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';

const here = fileURLToPath(new URL('.', import.meta.url));
const { values: options } = parseArgs({
  options: {
    game: { type: 'string' },
    pictures: { type: 'string' },
    only: { type: 'string', default: '' },
    jobs: { type: 'string', default: String(cpus().length) },  // they mostly wait
  },
});

function setting(text, name, otherwise) {
  return text.match(new RegExp(`^# ${name}: (.*)$`, 'm'))?.[1].trim() ?? otherwise;
}

// Below those that connections take for themselves, and none twice: somebody might sit there when a server comes back.
let lastPort = 20000 + Math.floor(Math.random() * 10000);
async function freePort() {
  const port = ++lastPort;
  const probe = createServer();
  const isFree = await new Promise((resolve) => probe.once('error', () => resolve(false)).listen(port, '127.0.0.1', () => resolve(true)));
  await new Promise((resolve) => probe.close(resolve));
  return isFree ? String(port) : freePort();
}

function startServer(folder, extra, port) {
  const child = spawn(process.execPath,
    [join(here, '../../practice/server.mjs'), '--port', port, '--controls', '--data', folder, ...extra]);
  let log = '';
  const ready = new Promise((resolve, reject) => {
    const listen = (data) => {
      log += data;
      const address = log.match(/http:\/\/\S+/)?.[0];
      if (address) resolve(address);
    };
    child.stdout.on('data', listen);
    child.stderr.on('data', listen);
    child.on('exit', (code) => reject(new Error(`the practice server ended with ${code}\n${log}`)));
  });
  return { child, port, ready, log: () => log };
}

// Another run may take a port between the look and the start.
async function startOnFreePort(start) {
  const server = start(await freePort());
  const isTaken = await server.ready.then(() => false, () => server.log().includes('EADDRINUSE'));
  return isTaken ? startOnFreePort(start) : server;
}

// Four seconds of syllables and a short pause, in a voice of its own: a steady tone would be taken for noise.
function sentence(player) {
  const samples = new Int16Array(48000 * 4);
  const pitch = 2 * Math.PI * (90 + 40 * player);
  for (let i = 0; i < samples.length; ++i) {
    const time = i / 48000;
    const loudness = time < 3.5 ? Math.max(0, Math.sin(2 * Math.PI * 3 * time)) : 0;
    for (let overtone = 1; overtone < 12; ++overtone) samples[i] += loudness * 3000 / overtone * Math.sin(pitch * overtone * time);
  }
  return Buffer.from(samples.buffer);
}

// The system's sound device is replaced by files.
function soundFiles(folder, player, seconds) {
  const [said, heard] = ['said', 'heard'].map((name) => join(folder, `${player}.${name}`));
  writeFileSync(said, Buffer.concat(Array(Math.ceil(seconds / 4)).fill(sentence(player))));
  return { SDL_AUDIODRIVER: 'disk', SDL_DISKAUDIOFILEIN: said, SDL_DISKAUDIOFILE: heard };
}

function runGame(args, seconds, environment) {
  return new Promise((resolve) => {
    const child = spawn(options.game, args, { env: { ...process.env, ...environment } });
    let log = '';
    child.stdout.on('data', (data) => (log += data));
    child.stderr.on('data', (data) => (log += data));
    const timer = setTimeout(() => {
      log += `\nstill running after ${seconds} s: stopped\n`;
      child.kill('SIGKILL');
    }, seconds * 1000);
    child.on('exit', (code, signal) => {
      clearTimeout(timer);
      resolve({ ok: code === 0, log: log + (signal ? `ended by ${signal}\n` : '') });
    });
  });
}

// Where a script kills its game, the next start on the same device plays the lines that follow.
async function playScript(script, args, seconds, environment) {
  const end = Date.now() + seconds * 1000;
  let log = '';
  while (true) {
    const run = await runGame(['--script', script, ...args], (end - Date.now()) / 1000, environment);
    log += run.log;
    const last = Number(run.log.match(/^killed in line (\d+)$/m)?.[1] ?? 0);
    if (last === 0) return { ok: run.ok, log };
    const lines = readFileSync(script, 'utf8').split('\n');
    writeFileSync(script, lines.fill('', 0, last).join('\n'));
  }
}

const textOf = (name) => readFileSync(join(here, `${name}.journey`), 'utf8');

async function play(name) {
  const text = textOf(name);
  const seconds = 2 * Number(setting(text, 'seconds', '90'));  // a busy machine takes so long
  const players = Number(setting(text, 'players', '1'));
  const words = (line) => line.split(/\s+/).filter(Boolean);
  const folder = mkdtempSync(join(tmpdir(), `journey-${name}-`));
  const pictures = join(options.pictures, name);
  mkdirSync(pictures, { recursive: true });
  const started = Date.now();
  const start = (port) => startServer(join(folder, 'server'), words(setting(text, 'server', '')), port);
  let server = await startOnFreePort(start);
  try {
    const address = await server.ready;
    const restart = () => {
      server = start(server.port);
      server.child.once('exit', restart);
      server.ready.catch(() => {});
    };
    server.child.once('exit', restart);
    const runs = Array.from({ length: players }, (_, index) => {
      const player = String(index + 1);
      const script = join(folder, `${player}.journey`);
      writeFileSync(script, text.replaceAll('{player}', player).replaceAll('{other}', String((index + 1) % players + 1)));
      return playScript(script, ['--headless', '--base', address, '--data', join(folder, player),
        '--pictures', pictures, ...words(setting(text, 'options', ''))], seconds,
      setting(text, 'voices') ? soundFiles(folder, player, seconds) : {});
    });
    const results = await Promise.all(runs);
    const expected = new RegExp(setting(text, 'expects', '^$'));
    const faults = results.flatMap(({ log }) => log.match(/^(error|missing): .*$/gm) ?? []).filter((line) => !expected.test(line));
    const ok = results.every((result) => result.ok) && faults.length === 0;
    return { name, ok, seconds: (Date.now() - started) / 1000,
      log: [...results.map((result) => result.log), `the server:\n${server.log().slice(-3000)}`, ...new Set(faults)].join('\n---- ') };
  } catch (error) {
    return { name, ok: false, seconds: (Date.now() - started) / 1000, log: String(error) };
  } finally {
    server.child.removeAllListeners('exit');
    const ended = new Promise((resolve) => server.child.exitCode === null ? server.child.once('exit', resolve) : resolve());
    server.child.kill('SIGTERM');
    await ended; // it saves at its end
    rmSync(folder, { recursive: true, force: true });
  }
}

const names = readdirSync(here).filter((file) => file.endsWith('.journey')).map((file) => file.slice(0, -8))
  .filter((name) => name === options.only || (name.includes(options.only) && !setting(textOf(name), 'by hand'))).sort();
let passed = 0;
let failed = 0;
async function worker() {
  for (let name = names.shift(); name; name = names.shift()) {
    const result = await play(name);
    console.log(`${result.ok ? 'ok    ' : 'FAILED'} ${result.name} (${result.seconds.toFixed(1)} s)`);
    if (!result.ok) console.log(result.log.replace(/^/gm, '    '));
    result.ok ? ++passed : ++failed;
  }
}
await Promise.all(Array.from({ length: Number(options.jobs) }, worker));
console.log(`${passed} passed, ${failed} failed`);
process.exit(failed || !passed ? 1 : 0);
