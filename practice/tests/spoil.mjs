// Spoils messages, as a faulty or hostile server would: what a client must live with.
//
//   const spoiler = new Spoiler(seed);
//   const { type, payload } = spoiler.next(player);   // or { bytes }, a frame with broken bytes
//
// The same seed gives the same messages. None of them ends the visit, which anyone may do with an honest message.
import { getMessageBytes, Protocol } from '@colyseus/core';
import { sequence } from '../world/chance.mjs';
import { farewells, samples } from './samples.mjs';

const ENTRIES_AT_MOST = 3000;
const LARGEST = 2e6;  // characters and values in a message, about
const DEEPEST = 200;
const BROKEN_FRAMES = 0.04;  // of all messages

const deep = (levels) => Array.from({ length: levels }).reduce((inner) => [inner], 1);

const numbers = [
  0, -0, -1, 1, 0.5, 7, 255, 4096, 65536, 1e6, -1e6, 2 ** 31, -(2 ** 31) - 1, 2 ** 53, 1e19, 1e30, 1e308, -1e308, 1e-300,
  NaN, Infinity, -Infinity, 2n ** 63n - 1n, -(2n ** 63n), 2n ** 64n - 1n,
];
const texts = [
  '', ' ', '0', '-1', 'NaN', '1e999', '9'.repeat(400), 'true', 'x'.repeat(200000), 'đồng ý '.repeat(3000), 'e' + '\u0301'.repeat(5000), '\n'.repeat(5000),
  '<'.repeat(20000), '<b>'.repeat(3000), '<size=999999%>big', '<color=#ff0000>red', '</noparse><b>bold', '<sprite name="../../ui/toast">', '\u0001\u0000\ufeff\u202e',
  '../../../../etc/passwd', '/dev/zero', 'C:\\con', 'icons/\u0000.png', '{0}{1}{999999999}{', '%s%n%99999d', '\'; DROP TABLE players; --', '\ud800', '🐉'.repeat(50),
];
const oddities = [null, undefined, true, false, [], {}, deep(DEEPEST), new Uint8Array([0, 255, 128]), { '': '' }, [[], {}, null], new Date(8.64e15)];

export class Spoiler {
  #random;

  constructor(seed) {
    this.#random = sequence(seed);
  }

  #chance(part) {
    return this.#random() < part;
  }

  #below(limit) {
    return Math.floor(this.#random() * limit);
  }

  #oneOf(list) {
    return list[this.#below(list.length)];
  }

  next(player) {
    const type = this.#oneOf(Object.keys(samples).filter((kind) => !farewells.includes(kind)));
    const sample = samples[type];
    let payload = structuredClone(typeof sample === 'function' ? sample(player) : sample);
    for (let change = this.#below(4); change > 0; --change) payload = this.#changed(payload);
    if (weightOf(payload) > LARGEST) return this.next(player);
    stay(type, payload, player);
    return this.#chance(BROKEN_FRAMES) && type !== 'info' ? { type, bytes: this.#broken(type, payload) } : { type, payload };
  }

  // One change somewhere within the value.
  #changed(value) {
    const keys = value !== null && typeof value === 'object' && !ArrayBuffer.isView(value) ? Object.keys(value) : [];
    if (keys.length === 0 || this.#chance(0.08)) return this.#another(value);
    const key = this.#oneOf(keys);
    if (this.#chance(0.6)) value[key] = this.#changed(value[key]);
    else if (Array.isArray(value)) return this.#changedList(value, value[key]);
    else if (this.#chance(0.4)) delete value[key];
    else value[this.#oneOf([key, key.toUpperCase(), this.#oneOf(texts)])] = this.#another(value[key]);
    return value;
  }

  #changedList(list, item) {
    if (this.#chance(0.2)) return [];
    if (this.#chance(0.3)) return list.concat(list).reverse();
    return Array.from({ length: this.#below(ENTRIES_AT_MOST) }, (_, number) => numbered(item, number));
  }

  // Mostly of the same kind, since others are often sorted out at the door.
  #another(value) {
    const kind = this.#chance(0.3) ? '' : typeof value;
    if (kind === 'number' || (kind === '' && this.#chance(0.3))) return this.#chance(0.2) ? Number(value) * -1000 : this.#oneOf(numbers);
    if (kind === 'string' || (kind === '' && this.#chance(0.5))) return this.#oneOf(texts);
    return structuredClone(this.#oneOf(oddities));
  }

  #broken(type, payload) {
    const bytes = getMessageBytes.raw(Protocol.ROOM_DATA, type, payload);
    for (let change = 1 + this.#below(8); change > 0; --change) bytes[1 + this.#below(bytes.length - 1)] = this.#below(256);
    return bytes.subarray(0, this.#chance(0.5) ? bytes.length : 1 + this.#below(bytes.length));
  }
}

function weightOf(value) {
  if (typeof value === 'string') return value.length;
  if (value === null || typeof value !== 'object') return 1;
  let weight = 1;
  for (const part of Object.values(value)) {
    weight += weightOf(part);
    if (weight > LARGEST) break;
  }
  return weight;
}

// A copy that is someone or something else.
function numbered(item, number) {
  if (item === null || typeof item !== 'object' || Array.isArray(item)) return item;
  const copy = { ...item };
  for (const key of ['id', 'instanceId', 'username', 'clanId', 'name']) {
    if (typeof copy[key] === 'string') copy[key] += number;
  }
  return copy;
}

function stay(type, payload, player) {
  const isMap = (value) => value !== null && typeof value === 'object';
  if (type === 'info' && isMap(payload) && isMap(payload.profile)) payload.profile.username = player.username;
  if (type === 'switch_map_result' && isMap(payload)) payload.success = false;
}
