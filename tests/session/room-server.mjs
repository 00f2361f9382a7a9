// A room on the real server package that does what a test asks of it by message, failures included.
import { Room, Server, ServerError } from '@colyseus/core';
import { WebSocketTransport } from '@colyseus/ws-transport';
import ws from 'ws';

globalThis.WebSocket ??= ws; // the package looks for it when a player comes back

const describe = (value) =>
  value !== null && typeof value === 'object'
    ? Object.entries(value).map(([key, part]) => `${key}:${typeof part}:${part}`).join(' ')
    : String(value);

class TestRoom extends Room {
  patchRate = null;
  maxMessagesPerSecond = Infinity;

  static onAuth(token, options) {
    if (options.token !== 'good') throw new ServerError(401, 'Phiên đăng nhập đã hết hạn');
    return true;
  }

  onCreate() {
    this.onMessage('describe', (client, value) => client.send('described', describe(value)));
    this.onMessage('close', (client, code) => client.leave(code));
    this.onMessage('cut', (client) => client.ref.terminate());
    this.onMessage('stream', (client, { perSecond, seconds }) => {
      const start = performance.now();
      let number = 0;
      const timer = setInterval(() => {
        const due = Math.min((performance.now() - start) / 1000, seconds) * perSecond;
        for (; number < due; number++) client.send('number', { number, name: 'monster', x: 1.5, y: 2.25 });
        if (number >= perSecond * seconds) clearInterval(timer);
      }, 5);
    });
    this.onMessage('*', () => {});
  }

  onJoin(client) {
    client.send('welcome', { sessionId: client.sessionId });
  }

  onDrop(client) {
    this.allowReconnection(client, 20).catch(() => {});
  }
}

const transport = new WebSocketTransport({ pingInterval: 100, pingMaxRetries: 2, maxPayload: 64 * 1024 });
const server = new Server({ transport, greet: false });
server.define('my_room', TestRoom);
await server.listen(Number(process.argv[2] ?? 0), '127.0.0.1');
console.log(`ready at http://127.0.0.1:${transport.server.address().port}`);
