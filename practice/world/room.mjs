// The room "my_room": who may enter, what a newcomer is told, and how a lost connection finds its seat again.
import { ClientState, Room, ServerError } from '@colyseus/core';
import { hear, replay } from './answers.mjs';
import { isReadable } from './frames.mjs';
import { Player } from './player.mjs';

const SEAT_KEPT_SECONDS = 30;
const FIRST_OWN_CODE = 4000;  // lower close codes come from the network
const MESSAGES_PER_SECOND = 400;
const REPLAY_PAUSE_MS = 1000;
const ANSWER_SECONDS = 30;    // whoever comes in answers by then, or goes: all that he is told waits for it

const CHARACTER = { progress: 0.15, step: 'character', tell: (player) => player.sendInfo() };

// A fresh join never asks for a replay, so a newcomer hears the same as someone who does.
function tellEverything(player) {
  for (const { progress, step, tell } of [CHARACTER, ...replay()]) {
    if (step) player.send('loading_progress', { step, progress });
    tell(player);
  }
  player.send('load_complete', {});
}

// Once a second for each player. Whoever asks again meanwhile is told at the end of it, however often he asked.
const asksAgain = new WeakMap();  // player → whether he did
function replayFor(player) {
  if (asksAgain.has(player)) return asksAgain.set(player, true);
  asksAgain.set(player, false);
  tellEverything(player);
  return setTimeout(() => {
    const isWaiting = asksAgain.get(player) && player.world.isHere(player);
    asksAgain.delete(player);
    if (isWaiting) replayFor(player);
  }, REPLAY_PAUSE_MS);
}

// `isTooMuch(username, bytes)` counts what somebody sends.
export function defineRoom(world, accounts, isTooMuch) {
  function accountOf(token) {
    const account = accounts.findByToken(token);
    if (!account) throw new ServerError(401, 'invalid token');
    return account;
  }

  function seat(player, client) {
    client.userData = player;
    player.client = client;
    setTimeout(() => { if (client.state === ClientState.JOINING) client.leave(); }, ANSWER_SECONDS * 1000);
  }

  return class MyRoom extends Room {
    autoDispose = false;
    patchRate = null;
    maxMessagesPerSecond = MESSAGES_PER_SECOND;

    static async onAuth(token, options) {
      if (world.tests.refuseSeat) throw new ServerError(world.tests.refuseSeat.code, world.tests.refuseSeat.text);
      accountOf(options?.token);
      return { token: options.token };
    }

    onCreate() {
      this.onMessage('*', (client, type, message) => {
        const player = client.userData;
        if (client.state !== ClientState.JOINED) return;
        if (!world.isHere(player)) return;  // he was shown out, or has deleted his account
        if (type === 'request_replay') replayFor(player);
        else hear(world, player, type, message);
      });
    }

    // Others know a session's id: without its token they shouldn't even get far enough to spoil a kept seat.
    hasReservedSeat(sessionId, token) {
      const isKept = this._reservedSeats[sessionId]?.[3];
      return isKept ? this._reconnections[token]?.[0] === sessionId : super.hasReservedSeat(sessionId, token);
    }

    // The seat is whose login is the newest: a device that comes back from a dead spot throws out nobody.
    onJoin(client, options, { token }) {
      const { username } = accountOf(token);  // it may have ended since
      const other = world.players.get(username);
      const isLate = other && accounts.isOlder(token, other.token);
      if (other && !isLate) world.leave(other);
      const player = new Player(world, world.recordOf(username));
      player.token = token;
      seat(player, client);
      if (isLate) return world.showOut(player);
      world.enter(player);
      if (other) world.showOut(other);
      tellEverything(player);
    }

    // Whoever floods the room, or sends what nobody could read, is cut off, and again when he comes back, until his time is over.
    _onMessage(client, bytes) {
      if (isTooMuch(client.userData.username, bytes.length) || !isReadable(bytes)) client.ref.terminate();
      else super._onMessage(client, bytes);
    }

    // The connection broke: the figure stays where it is while its seat is kept. Whoever was removed keeps no seat.
    onDrop(client, code) {
      if (code < FIRST_OWN_CODE) this.allowReconnection(client, SEAT_KEPT_SECONDS).catch(() => {});
    }

    onReconnect(client) {
      const player = client.userData;
      seat(player, client);
      if (!world.isHere(player)) world.showOut(player);  // meanwhile the account came in by another door, or has ended
    }

    onLeave(client) {
      if (client.userData?.client === client) world.leave(client.userData);
    }
  };
}
