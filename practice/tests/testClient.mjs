// A small client for tests: logs in over HTTP, joins the room and speaks its frames by hand.
import ws from 'ws';
import { Packr } from '@colyseus/msgpackr';

const JOIN = 0x0a, LEAVE = 0x0c, DATA = 0x0d;
const packr = new Packr({ useRecords: false });

export async function request(base, method, path, { body, token } = {}) {
  const headers = { 'content-type': 'application/json' };
  if (token) headers.authorization = `Bearer ${token}`;
  const response = await fetch(base + path, { method, headers, body: body && JSON.stringify(body) });
  const text = await response.text();
  return { status: response.status, body: text.startsWith('{') ? JSON.parse(text) : text };
}

// Remembers what somebody hears, and waits for more.
export class Listener {
  heard = [];  // every message since the last join: { type, payload }
  #waiting = [];

  take(message) {
    this.heard.push(message);
    this.#waiting = this.#waiting.filter((check) => !check(message));
  }

  // The next message of a type that fits, heard already or still to come.
  hear(type, fits = () => true, seconds = 5) {
    const matches = (message) => message.type === type && fits(message.payload);
    const earlier = this.heard.find(matches);
    if (earlier) return Promise.resolve(earlier.payload);
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error(`no "${type}" within ${seconds} s`)), seconds * 1000);
      this.#waiting.push((message) => {
        if (!matches(message)) return false;
        clearTimeout(timer);
        resolve(message.payload);
        return true;
      });
    });
  }

  forget() {
    this.heard = [];
  }
}

export class TestClient extends Listener {
  closeCode = null;

  constructor(base, token) {
    super();
    this.base = base;
    this.token = token;
  }

  static async login(base, username, password = 'secret12') {
    await request(base, 'POST', '/auth/register', { body: { username, password } });
    const { body } = await request(base, 'POST', '/auth/login', { body: { username, password } });
    return new TestClient(base, body.accessToken);
  }

  async join(mapId = 'map_meadow') {
    const options = { token: this.token, tenantId: 'practice', mapId };
    const { status, body } = await request(this.base, 'POST', '/matchmake/joinOrCreate/my_room', { body: options });
    if (status !== 200) throw new Error(`${body.code}: ${body.error}`);
    this.sessionId = body.sessionId;
    this.address = `${this.base.replace('http', 'ws')}/${body.processId}/${body.roomId}?sessionId=${body.sessionId}`;
    await this.#open(this.address);
  }

  // Comes back to the same seat.
  reconnect() {
    return this.#open(`${this.address}&reconnectionToken=${this.reconnectionToken}&skipHandshake=1`);
  }

  #open(address) {
    this.heard = [];
    this.closeCode = null;
    const socket = this.socket = new ws(address);
    return new Promise((resolve, reject) => {
      socket.on('error', reject);
      socket.on('close', (code) => {
        if (this.socket === socket) this.closeCode = code;
        reject(new Error(`closed with ${code}`));
      });
      socket.on('message', (frame) => {
        if (frame[0] === JOIN) {
          this.reconnectionToken = frame.toString('latin1', 2, 2 + frame[1]);
          socket.send(Buffer.of(JOIN));
          resolve();
        } else if (frame[0] === DATA) {
          this.#hear(frame);
        }
      });
    });
  }

  #hear(frame) {
    const short = (frame[1] & 0xe0) === 0xa0;
    const start = short ? 2 : 3;
    const end = start + (short ? frame[1] & 0x1f : frame[2]);
    this.take({ type: frame.toString('utf8', start, end), payload: end < frame.length ? packr.unpack(frame.subarray(end)) : undefined });
  }

  send(type, payload) {
    const values = payload === undefined ? [type] : [type, payload];
    this.socket.send(Buffer.concat([Buffer.of(DATA), ...values.map((value) => packr.pack(value))]));
  }

  leave() {
    if (this.socket?.readyState === ws.OPEN) this.socket.send(Buffer.of(LEAVE));
  }

  closed() {
    return new Promise((resolve) => {
      if (this.closeCode !== null) resolve(this.closeCode);
      else this.socket.on('close', resolve);
    });
  }
}
