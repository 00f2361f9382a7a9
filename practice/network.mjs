// A bad network on request: with the test controls on, every connection runs through here.
//
// It can delay everything, fall silent without closing anything, or cut. What was held back while silent arrives late,
// as after a dead spot, unless its connection has ended meanwhile. Calls to the controls themselves are never touched.
import net from 'node:net';

export class Network {
  delayMs = 0;
  jitterMs = 0;
  isSilent = false;
  #links = new Set();

  // The transport is the real server, which listens on a port of its own behind this one.
  constructor(transport) {
    this.server = net.createServer((outer) => this.#join(outer, transport.server.address().port));
  }

  listen(port) {
    return new Promise((resolve, reject) => {
      this.server.once('error', reject);
      this.server.listen(port, '127.0.0.1', () => resolve(this.server.address().port));
    });
  }

  #join(outer, innerPort) {
    const inner = net.connect(innerPort, '127.0.0.1');
    const link = { outer, inner, isSilent: false, isControl: null, held: [], freeAt: 0 };
    this.#links.add(link);
    outer.setNoDelay(true);
    inner.setNoDelay(true);
    const pass = (from, to) => {
      from.on('data', (bytes) => {
        link.isControl ??= /^[A-Z]+ \/controls/.test(bytes.toString('latin1', 0, 40));
        this.#carry(link, () => to.write(bytes));
      });
      from.on('close', () => this.#carry(link, () => {
        to.destroy();
        this.#links.delete(link);
      }));
      from.on('error', () => {});
    };
    pass(outer, inner);
    pass(inner, outer);
  }

  #carry(link, deliver) {
    if (link.isControl) return deliver();
    if (this.isSilent || link.isSilent) return link.held.push(deliver);
    if (this.delayMs + this.jitterMs === 0 && link.freeAt <= performance.now()) return deliver();
    // Late, but never out of order.
    const now = performance.now();
    link.freeAt = Math.max(link.freeAt, now + this.delayMs + Math.random() * this.jitterMs);
    setTimeout(deliver, link.freeAt - now);
  }

  // The link of a room connection; the server only knows the port at its own end of it.
  #find(client) {
    const port = client.ref._socket?.remotePort;
    return [...this.#links].find(({ inner }) => inner.localPort === port);
  }

  setSilent(isSilent, client) {
    const target = client ? this.#find(client) : this;
    if (!target) return false;
    target.isSilent = isSilent;
    for (const link of this.#links) {
      if (this.isSilent || link.isSilent) continue;
      link.held.splice(0).forEach((deliver) => deliver());
    }
    return true;
  }

  // Breaks a connection at both ends, without any goodbye.
  cut(client) {
    const link = this.#find(client);
    link?.outer.destroy();
    link?.inner.destroy();
    return Boolean(link);
  }

  close() {
    this.server.close();
    for (const { outer, inner } of this.#links) {
      outer.destroy();
      inner.destroy();
    }
  }
}
