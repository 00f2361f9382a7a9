// The practice server: the game's services and a small live world on this machine.
//
//   node practice/server.mjs [--port N] [--host ADDRESS] [--data DIR] [--bots N] [--controls]
//
// --port      where HTTP and the room answer (2567; 0 takes a free port)
// --host      the address to listen on (127.0.0.1; 0.0.0.0 lets others on the network play along)
// --data      the folder that keeps accounts and players (.data)
// --bots      how many other players the server plays (11, which is all there are)
// --controls  switches on the test controls, see controls.mjs; the server then answers this machine only
import { parseArgs } from 'node:util';
import { fileURLToPath } from 'node:url';
import express from 'express';
import ws from 'ws';
import { createRouter, matchMaker, Server } from '@colyseus/core';
import { WebSocketTransport } from '@colyseus/ws-transport';
import { Accounts, addAccountRoutes } from './web/accounts.mjs';
import { addControls } from './controls.mjs';
import { addDirectoryRoutes } from './web/directory.mjs';
import { beyond, complain, Door } from './web/door.mjs';
import { Network } from './web/network.mjs';
import { addPageRoutes } from './web/pages.mjs';
import { addReportRoutes } from './web/reports.mjs';
import { defineRoom } from './world/room.mjs';
import { addShopRoutes } from './web/shop.mjs';
import { Store } from './world/store.mjs';
import { addStoreRoutes } from './web/topups.mjs';
import { addVoiceRoutes } from './web/voice.mjs';
import { World } from './world.mjs';
import { play } from './world/answers.mjs';
import * as parts from './parts.mjs';

const LARGEST_REQUEST = 64 * 1024;
const BYTES_PER_MINUTE = 4e6;         // of one player, who needs a tenth of it
const LARGEST_CONTROL = 1024 * 1024;  // a whole screen, to be compared
const THIS_MACHINE = '127.0.0.1';

// Before Node 22 the room package looks for this global when a player comes back to a kept seat.
globalThis.WebSocket ??= ws;

const { values: options } = parseArgs({
  options: {
    port: { type: 'string', default: '2567' },
    host: { type: 'string', default: THIS_MACHINE },
    data: { type: 'string', default: fileURLToPath(new URL('../.data', import.meta.url)) },
    bots: { type: 'string', default: '11' },
    controls: { type: 'boolean', default: false },
  },
});
const host = options.controls ? THIS_MACHINE : options.host;

play(parts);
const store = new Store(options.data);
const accounts = new Accounts(store, options.controls);
const world = new World(store, Number(options.bots));
const network = options.controls ? new Network() : null;

const transport = new WebSocketTransport({
  server: new Door(options.controls ? LARGEST_CONTROL : LARGEST_REQUEST, options.controls),
  maxPayload: LARGEST_REQUEST,
});
const server = new Server({
  transport,
  greet: false,
  logger: { ...console, error: complain },
  express(app) {
    app.disable('x-powered-by');
    if (options.controls) app.use('/controls', express.json({ limit: LARGEST_CONTROL }));
    app.use(express.json({ limit: LARGEST_REQUEST }));
    addDirectoryRoutes(app, accounts, world);
    addPageRoutes(app);
    addAccountRoutes(app, accounts, world);
    addReportRoutes(app, accounts, world);
    addShopRoutes(app, accounts, world);
    addStoreRoutes(app, accounts, world);
    addVoiceRoutes(app, accounts, world, host, network);
    if (options.controls) addControls(app, world, accounts, network);
    app.use(answerError);
  },
});
// By itself it writes down at length whatever it can't read.
server.router = createRouter({}, { onError(error) { complain(error); return new Response(null, { status: 400 }); } });
server.define('my_room', defineRoom(world, accounts, beyond(BYTES_PER_MINUTE, 60)));
matchMaker.controller.exposedMethods = ['joinOrCreate'];  // there is one room, and nobody may open more
server.onShutdown(() => {
  store.save();
  network?.close();
});

// A request that cannot be read is its sender's fault, and may hold a password: it is never logged.
function answerError(error, request, response, next) {
  if (response.headersSent) return next(error);
  if (!error.status) complain(error);
  response.status(error.status ?? 500).json({ message: error.status ? 'The request cannot be read.' : 'The server failed.', messageKey: '' });
}

function giveUp(error) {
  console.error(`cannot listen on ${host}:${options.port}: ${error.message}`);
  process.exit(1);
}

// A full disk takes no more log, and the room package lets fall what it can't read. Any fault costs the message, the timer or
// the connection in which it lies: tests should see it end the program, players should not.
if (!options.controls) {
  for (const log of [process.stdout, process.stderr]) log.on('error', () => {});
  process.removeAllListeners('uncaughtException');  // the room package would end the program
  for (const fault of ['uncaughtException', 'unhandledRejection']) process.on(fault, complain);
}

transport.server.once('error', giveUp);
await server.listen(options.controls ? 0 : Number(options.port), host);
const { port: ownPort } = transport.server.address();
const port = network ? await network.listen(Number(options.port), ownPort).catch(giveUp) : ownPort;
console.log(`ready at http://${host}:${port}`);
