// A bad network on request: with the test controls on, every connection runs through here.
//
// It can delay everything, fall silent without closing anything, break, or cut a single connection. What was held back
// while silent arrives late, as after a dead spot, unless its connection has ended meanwhile. Calls to the controls
// themselves are never touched.
import net from 'node:net';

export class Network {
  delayMs = 0;
  jitterMs = 0;
  isSilent = false;
  isBroken = false;
  #links = new Set();

  // Stands before a real server, which listens on a port of its own behind this one.
  listen(port, innerPort) {
    const server = net.createServer((outer) => this.#join(outer, innerPort));
    return new Promise((resolve, reject) => {
      server.once('error', reject);
      server.listen(port, '127.0.0.1', () => resolve(server.address().port));
    });
  }

  #join(outer, innerPort) {
    const inner = net.connect(innerPort, '127.0.0.1');
    const link = { outer, inner, isSilent: false, isControl: null, waiting: [], timer: null };
    this.#links.add(link);
    outer.setNoDelay(true);
    inner.setNoDelay(true);
    const pass = (from, to) => {
      from.on('data', (bytes) => {
        // A connection may carry one request after the other.
        const [, path] = bytes.toString('latin1', 0, 40).match(/^[A-Z]+ (\/\S*)/) ?? [];
        if (path) link.isControl = path.startsWith('/controls');
        if (this.isBroken && !link.isControl) return this.#break(link);
        this.#carry(link, () => to.write(bytes));
      });
      from.on('close', () => this.#carry(link, () => {
        to.end();
        this.#links.delete(link);
      }));
      from.on('error', () => {});
    };
    pass(outer, inner);
    pass(inner, outer);
  }

  // Everything on a connection waits in one line, so that nothing overtakes.
  #carry(link, deliver) {
    const due = performance.now() + this.delayMs + Math.random() * this.jitterMs;
    link.waiting.push({ deliver, due: Math.max(due, link.waiting.at(-1)?.due ?? 0) });
    this.#pump(link);
  }

  #pump(link) {
    clearTimeout(link.timer);
    if (!link.isControl && (this.isSilent || link.isSilent)) return;
    while (link.waiting.length > 0) {
      const wait = link.waiting[0].due - performance.now();
      if (wait > 0 && !link.isControl) {
        link.timer = setTimeout(() => this.#pump(link), wait);
        return;
      }
      link.waiting.shift().deliver();
    }
  }

  // Sound goes beside its line, in datagrams. What cannot be carried just now is lost.
  carrySound(peer, line) {
    for (const { transport } of peer.iceTransports.flatMap(({ connection }) => connection.protocols)) {
      if (transport.isWatched) continue;
      const pass = (deliver) => async (...datagram) => {
        if (this.isSilent || this.isBroken || this.#find(line)?.isSilent) return;
        setTimeout(() => { if (!transport.closed) deliver(...datagram); }, this.delayMs + Math.random() * this.jitterMs);
      };
      Object.assign(transport, { isWatched: true, onData: pass(transport.onData), send: pass(transport.send) });
    }
  }

  // The link of a WebSocket; the server only knows the port at its own end of it.
  #find(line) {
    const port = line._socket?.remotePort;
    return [...this.#links].find(({ inner }) => inner.localPort === port);
  }

  setSilent(isSilent, line) {
    const target = line ? this.#find(line) : this;
    if (!target) return false;
    target.isSilent = isSilent;
    this.#links.forEach((link) => this.#pump(link));
    return true;
  }

  // Every connection breaks, and none is made until it is mended.
  setBroken(isBroken) {
    this.isBroken = isBroken;
    if (!isBroken) return;
    // What a fresh connection is for shows only when it says something.
    for (const link of this.#links) if (link.isControl === false) this.#break(link);
  }

  cut(line) {
    const link = this.#find(line);
    if (link) this.#break(link);
    return Boolean(link);
  }

  // At both ends, without any goodbye.
  #break({ outer, inner }) {
    outer.destroy();
    inner.destroy();
  }

  close() {
    this.#links.forEach((link) => this.#break(link));
  }
}
