// A practice server with test controls for the tests of one file: it starts before the first and ends after the last.
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { after, before } from 'node:test';
import { fileURLToPath } from 'node:url';
import { request, TestClient } from './testClient.mjs';

const program = fileURLToPath(new URL('../server.mjs', import.meta.url));
const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'practice-'));
let server;

export let base;  // its address

// Without the controls it is as players have it.
export async function startServer(controls = ['--controls']) {
  server = spawn(process.execPath, [program, '--port', '0', '--data', folder, '--bots', '0', ...controls],
    { stdio: ['ignore', 'pipe', 'inherit'] });
  const line = await new Promise((resolve, reject) => {
    server.stdout.once('data', (text) => resolve(String(text)));
    server.once('exit', (code) => reject(new Error(`the server ended with ${code}`)));
  });
  base = /http:\S+/.exec(line)[0];
}

export function stopServer() {
  const ended = new Promise((resolve) => server.once('exit', resolve));
  server.kill('SIGTERM');
  return ended;
}

before(() => startServer());
after(async () => {
  await stopServer();
  fs.rmSync(folder, { recursive: true });
});

export async function control(name, body) {
  const answer = await request(base, 'POST', `/controls/${name}`, { body });
  assert.equal(answer.status, 200, answer.body.error);
  return answer.body;
}

// Things for a player, with any fields of the protocol. Returns the first one's id.
export const give = async (username, fields) => (await control('give', { username, ...fields })).id;

// A player who has been told everything.
export async function enter(username, mapId) {
  const client = await TestClient.login(base, username);
  await client.join(mapId);
  await client.hear('load_complete');
  return client;
}

// Asks, and returns what is answered.
export async function ask(client, type, request, answer = `${type}_result`) {
  client.forget();
  client.send(type, request);
  return client.hear(answer);
}

// What the bag holds now.
export const itemsOf = async (client) => (await ask(client, 'request_player_items', {}, 'load_player_items')).items;

export const sleep = (seconds) => new Promise((resolve) => setTimeout(resolve, seconds * 1000));
