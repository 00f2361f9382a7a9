// The voice service's own client for Node, as a player of the practice server: he joins a clan, hums, and stays until
// somebody whom he met there has left. He ends with 0 if he has heard him.
//
//   node practice/tests/hum.mjs ADDRESS USERNAME CLAN
import { execFileSync, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { AudioFrame, AudioSource, AudioStream, LocalAudioTrack, Room, RoomEvent, TrackPublishOptions, TrackSource } from '@livekit/rtc-node';
import { request, TestClient } from './testClient.mjs';

const RATE = 48000;
const BLOCK = RATE / 100;
const LOUD = 1000;

// The client never uses the loopback by itself, nor does the game: this is what the game does about it.
function startWithLoopback() {
  const folder = mkdtempSync(join(tmpdir(), 'hum-'));
  const library = join(folder, 'loopback.so');
  execFileSync('clang++-19', ['-std=c++20', '-shared', '-fPIC', '-I', fileURLToPath(new URL('../../src', import.meta.url)), '-o', library, '-x', 'c++', '-'],
    { input: '#include "voice/OnlyLoopback.cpp"\nstatic const bool on = (OnlyLoopback::Set(true), true);' });
  const child = spawn(process.execPath, process.argv.slice(1), { env: { ...process.env, LD_PRELOAD: library }, stdio: 'inherit' });
  child.on('exit', (code) => {
    rmSync(folder, { recursive: true });
    process.exit(code ?? 1);
  });
}

async function enter(base, username, clan) {
  const player = await TestClient.login(base, username);
  await player.join();
  await request(base, 'POST', '/controls/giveClan', { body: { username, name: clan } });
  const { body: { url, token } } = await request(base, 'POST', '/voice/token', { token: player.token, body: {} });
  return { url, token };
}

async function hum(room) {
  const source = new AudioSource(RATE, 1);
  await room.localParticipant.publishTrack(LocalAudioTrack.createAudioTrack('mic', source), new TrackPublishOptions({ source: TrackSource.SOURCE_MICROPHONE }));
  for (let time = 0; ; time += BLOCK) {
    const block = Int16Array.from({ length: BLOCK }, (_, i) => 8000 * Math.sin(2 * Math.PI * 440 * (time + i) / RATE));
    await source.captureFrame(new AudioFrame(block, RATE, 1, BLOCK));
  }
}

async function run(base, username, clan) {
  const { url, token } = await enter(base, username, clan);
  const room = new Room();
  const heard = new Set();
  room.on(RoomEvent.TrackSubscribed, async (track, publication, { identity }) => {
    for await (const { data } of new AudioStream(track, RATE, 1)) if (Math.max(...data) > LOUD) heard.add(identity);
  });
  room.on(RoomEvent.ParticipantDisconnected, ({ identity }) => {
    console.log(`${identity} was ${heard.has(identity) ? 'heard' : 'silent'}`);
    process.exit(heard.has(identity) ? 0 : 1);
  });
  room.on(RoomEvent.Disconnected, () => process.exit(1));
  await room.connect(url, token, { autoSubscribe: true, dynacast: false, singlePeerConnection: false });
  await hum(room);
}

if (process.env.LD_PRELOAD) await run(...process.argv.slice(2));
else startWithLoopback();
