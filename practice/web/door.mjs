// The door to the network: what a stranger may send before anybody reads it, and how often.
//
// The room package reads requests of any length by itself, and writes down whatever surprises it.
import http from 'node:http';

const REQUESTS_PER_MINUTE = 600;  // of one address: ten players behind it need less, even while all of them arrive
const LINES_PER_MINUTE = 60;
const LONGEST_LINE = 300;
const IDLE_MS = 60_000;           // then a request that nobody answers ends

// Counts what somebody does, or how much of it, by address or whatever tells him apart: true for all that is beyond the most
// in this time.
export function beyond(most, seconds) {
  const counts = new Map();
  setInterval(() => counts.clear(), seconds * 1000).unref();
  return (who, amount = 1) => {
    counts.set(who, (counts.get(who) ?? 0) + amount);
    return counts.get(who) > most;
  };
}

const isLineTooMany = beyond(LINES_PER_MINUTE, 60);

// What strangers bring about is told briefly, and only so often.
export function complain(error) {
  if (!isLineTooMany('')) console.error(String(error?.stack ?? error).slice(0, LONGEST_LINE));
}

export class Door extends http.Server {
  #largest;
  #isTooMany;

  // Tests ask as often as they like.
  constructor(largest, isTested) {
    super();
    this.#largest = largest;
    this.#isTooMany = isTested ? () => false : beyond(REQUESTS_PER_MINUTE, 60);
    this.setTimeout(IDLE_MS);
  }

  #refusalOf({ headers, socket }) {
    if (this.#isTooMany(socket.remoteAddress)) return 429;
    if (headers['transfer-encoding']) return 411;  // it may never end
    if (Number(headers['content-length'] ?? 0) > this.#largest) return 413;
    return URL.canParse(`http://${headers.host}`) ? null : 400;
  }

  emit(event, ...about) {
    const [request, answer] = about;
    const refusal = event === 'request' || event === 'upgrade' ? this.#refusalOf(request) : null;
    if (!refusal) return super.emit(event, ...about);
    if (event === 'request') answer.writeHead(refusal, { connection: 'close' }).end();
    else answer.destroy();  // the bare connection
    return true;
  }
}
