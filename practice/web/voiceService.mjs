// The voice service: it listens on a port of its own and lets into its rooms whoever has a token.
import crypto from 'node:crypto';
import { DisconnectReason } from '@livekit/protocol';
import { WebSocketServer } from 'ws';
import { Door } from './door.mjs';
import { Echo, Participant, Room } from './voiceRoom.mjs';

const TOKEN_SECONDS = 24 * 60 * 60;  // the client comes back with the same one after a break
const LARGEST_SIGNAL = 64 * 1024;
const LOOK_MS = 200;

const encode = (value) => Buffer.from(JSON.stringify(value)).toString('base64url');

export class VoiceService {
  port = 0;
  #key = crypto.randomBytes(32);
  #rooms = new Map();  // by name
  #lines = new WebSocketServer({ noServer: true, maxPayload: LARGEST_SIGNAL });
  #server;

  // placeOf(identity) says in which room somebody belongs, and his name there: { room, name }. echoIn(room) names who
  // repeats what is said there. A network, if there is one, stands before it all.
  constructor({ placeOf, echoIn, network }) {
    Object.assign(this, { placeOf, echoIn, network });
    this.#server = new Door(0, Boolean(network));
    this.#server.on('request', (request, response) => {  // the client asks here why he was not let in
      const isWelcome = Boolean(this.#guestOf(request));
      response.writeHead(isWelcome ? 200 : 401).end(isWelcome ? 'success' : 'invalid token');
    });
    this.#server.on('upgrade', (request, socket, head) => {
      socket.on('error', () => {});
      const [path, query] = request.url.split('?');
      const guest = this.#guestOf(request);
      const refusal = path !== '/rtc' ? '404 Not Found' : !guest ? '401 Unauthorized' : null;
      if (refusal) return socket.end(`HTTP/1.1 ${refusal}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n`);
      this.#lines.handleUpgrade(request, socket, head, (line) => {
        line.on('error', () => {});  // it closes by itself
        if (query?.includes('reconnect=1')) Participant.askToJoinAnew(line);
        else this.#enter(line, guest);
      });
    });
    setInterval(() => this.#lookAround(), LOOK_MS).unref();
  }

  async listen(host) {
    await new Promise((resolve, reject) => { this.#server.once('error', reject).listen(0, host, resolve); });
    const { port } = this.#server.address();
    this.port = this.network ? await this.network.listen(0, port) : port;
  }

  newToken(identity) {
    const until = Math.floor(Date.now() / 1000) + TOKEN_SECONDS;
    const { room, name } = this.placeOf(identity);
    const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ sub: identity, name, exp: until, video: { room, roomJoin: true } })}`;
    return { token: `${text}.${this.#sign(text)}`, expiresAt: new Date(until * 1000).toISOString() };
  }

  #sign(text) {
    return crypto.createHmac('sha256', this.#key).update(text).digest('base64url');
  }

  // Who has a token of ours, and still belongs where it leads.
  #guestOf({ headers }) {
    const [, text, body, signature] = headers.authorization?.match(/^Bearer ([\w-]+\.([\w-]+))\.([\w-]+)$/) ?? [];
    if (!text || this.#sign(text) !== signature) return null;
    const { sub: identity, exp, video } = JSON.parse(Buffer.from(body, 'base64url'));
    const place = this.placeOf(identity);
    return exp * 1000 > Date.now() && place?.room === video.room ? { identity, ...place } : null;
  }

  #enter(line, { identity, name, room: roomName }) {
    if (!this.#rooms.has(roomName)) this.#rooms.set(roomName, new Room(roomName));
    const room = this.#rooms.get(roomName);
    const participant = new Participant(room, identity, name, line, this.network);
    line.on('close', () => room.remove(participant, DisconnectReason.SIGNAL_CLOSE));
    room.enter(participant);
  }

  #lookAround() {
    for (const room of this.#rooms.values()) {
      for (const member of room.members.values()) {
        const place = this.placeOf(member.identity);
        if (place?.room !== room.name) room.remove(member, DisconnectReason.PARTICIPANT_REMOVED);
        else member.rename(place.name);
      }
      const echo = this.echoIn(room.name);
      if (echo && !room.members.has(echo)) room.enter(new Echo(room, echo, this.placeOf(echo).name));
      room.tellSpeakers();
      if (room.isEmpty) this.#rooms.delete(room.name);
    }
  }

  #find(identity) {
    return [...this.#rooms.values()].map(({ members }) => members.get(identity)).find(Boolean);
  }

  lineOf(identity) {
    return this.#find(identity)?.line;
  }

  remove(identity) {
    const member = this.#find(identity);
    member.room.remove(member, DisconnectReason.PARTICIPANT_REMOVED);
  }
}
