// Measures the program as a player has it, on a practice server of its own:
//
//   node bench/program.mjs start  GAME      from the program's start to the first picture of the login form
//   node bench/program.mjs tour   GAME      the longest frames of a tour through the game
//   node bench/program.mjs memory GAME      the process in the village, with seven others about
//   node bench/program.mjs voices GAME      the same before and while two players talk
//
// GAME is the program, such as build/release/game. --window opens a window instead of going without a screen, and
// --minutes 10 repeats the tour for so long.
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';

const here = fileURLToPath(new URL('.', import.meta.url));
const { values: options, positionals: [what, game] } = parseArgs({
  allowPositionals: true,
  options: { window: { type: 'boolean', default: false }, minutes: { type: 'string', default: '1' } },
});
const folder = mkdtempSync(join(tmpdir(), 'program-'));
const [beginning, round] = readFileSync(join(here, 'tour.journey'), 'utf8').split('# again\n');

function lineWith(child, pattern) {
  let text = '';
  return new Promise((resolve, reject) => {
    child.stdout.on('data', (data) => {
      text += data;
      const line = text.split('\n').slice(0, -1).find((one) => pattern.test(one));
      if (line) resolve(line);
    });
    child.on('exit', () => reject(new Error(`it ended without a word of ${pattern}\n${text}`)));
  });
}

const ended = (child) => child.exitCode !== null ? child.exitCode : new Promise((resolve) => child.on('exit', resolve));

function startGame(address, script, player = 'player') {
  const file = join(folder, `${player}.script`);
  writeFileSync(file, script);
  const screen = options.window ? [] : ['--headless'];
  const child = spawn(game, [...screen, '--times', '--tone', '--lang', 'en', '--base', address, '--data', join(folder, player),
    '--pictures', folder, '--script', file], { stdio: ['ignore', 'pipe', 'pipe'] });
  child.log = '';
  child.stderr.on('data', (data) => (child.log = (child.log + data).slice(-3000)));
  return child;
}

async function measureStart(address) {
  const runs = [];
  for (let i = 0; i < 9; ++i) {
    const begin = performance.now();
    const child = startGame(address, 'wait submit\nquit\n');
    const parts = await lineWith(child, /^first picture/);
    runs.push({ ms: performance.now() - begin, parts });
    await ended(child);
  }
  runs.sort((a, b) => a.ms - b.ms);
  for (const [name, { ms, parts }] of Object.entries({ fastest: runs[0], median: runs[4], slowest: runs[8] }))
    console.log(`${name} ${ms.toFixed(0)} ms from the outside; ${parts}`);
}

async function measureTour(address) {
  const secondsOfRound = 35;
  const rounds = Math.max(1, Math.round(Number(options.minutes) * 60 / secondsOfRound));
  const child = startGame(address, beginning + round.repeat(rounds));
  child.stdout.pipe(process.stdout);
  if (await ended(child)) throw new Error(`the tour did not come to its end\n${child.log}`);
}

// The processor's time is that of the whole program at rest, all threads and the drawing in software included.
async function tellUse(child) {
  await lineWith(child, /Joystick/);
  const ticks = () => readFileSync(`/proc/${child.pid}/stat`, 'utf8').split(' ').slice(13, 15).reduce((a, b) => a + +b, 0);
  const before = ticks();
  await new Promise((resolve) => setTimeout(resolve, 10000));
  const status = readFileSync(`/proc/${child.pid}/status`, 'utf8');
  const megabytes = (key) => (Number(status.match(new RegExp(`${key}:\\s+(\\d+)`))[1]) / 1024).toFixed(0);
  console.log(`${megabytes('VmRSS')} MB in memory (${megabytes('RssAnon')} its own, ${megabytes('RssFile')} of program ` +
    `and library files), at most ${megabytes('VmHWM')} MB; ${((ticks() - before) / 10).toFixed(1)} % of one core at rest`);
}

async function measureMemory(address) {
  const child = startGame(address, `${beginning}sleep 5\ntree\nsleep 60\n`);
  await tellUse(child);
  child.kill();
  await ended(child);
}

async function measureVoices(address) {
  const [child, other] = ['ann', 'ben'].map((name, i, [ann, ben]) => startGame(address, `begin ${name}
post /controls/giveClan {"username":"${name}","name":"Foxes"}
sleep 5
tree
sleep 12
tap speaker
tap microphone
expect talkers ${i ? ann : ben}
sleep 5
tree
sleep 60
`, name));
  await tellUse(child);
  await tellUse(child);
  for (const one of [child, other]) one.kill();
  await Promise.all([child, other].map(ended));
}

const server = spawn(process.execPath,
  [join(here, '../practice/server.mjs'), '--port', '0', '--controls', '--data', join(folder, 'server')]);
try {
  const address = (await lineWith(server, /http:/)).match(/http:\/\/\S+/)[0];
  await { start: measureStart, tour: measureTour, memory: measureMemory, voices: measureVoices }[what](address);
} finally {
  server.kill();
  await ended(server);
  rmSync(folder, { recursive: true, force: true });
}
