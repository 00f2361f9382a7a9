// Which bytes of a client the room package may read: it takes every length at its word, and knows ways to repeat a value that
// make a short message fill the memory.

const DEEPEST = 64;  // lists and maps in one another, as in the client

// By a value's first byte: how many more a number has, and how many tell the length of a text, of bytes, a list or a map.
const NUMBERS = { 0xca: 4, 0xcb: 8, 0xcc: 1, 0xcd: 2, 0xce: 4, 0xcf: 8, 0xd0: 1, 0xd1: 2, 0xd2: 4, 0xd3: 8 };
const LENGTHS = { 0xc4: 1, 0xc5: 2, 0xc6: 4, 0xd9: 1, 0xda: 2, 0xdb: 4, 0xdc: 2, 0xdd: 4, 0xde: 2, 0xdf: 4 };

// Where a value ends; NaN or beyond the bytes if it is cut short, or nothing that a client says.
function endOf(bytes, at, depth = 0) {
  const first = bytes[at++];
  if (first < 0x80 || first >= 0xe0 || first === 0xc0 || first === 0xc2 || first === 0xc3) return at;
  if (first in NUMBERS) return at + NUMBERS[first];
  if (!(first < 0xc0 || first in LENGTHS) || depth > DEEPEST) return NaN;
  let length = first in LENGTHS ? 0 : first & (first < 0xa0 ? 0x0f : 0x1f);
  for (const end = at + (LENGTHS[first] ?? 0); at < end; ++at) length = length * 256 + bytes[at];
  if (first >= 0xa0 && first < 0xdc) return at + length;
  if (first < 0x90 || first >= 0xde) length *= 2;  // a map has keys as well
  for (; length > 0 && at < bytes.length; --length) at = endOf(bytes, at, depth + 1);
  return length === 0 ? at : NaN;
}

// A sign of one byte, or a message: its type and, at most, one value.
export function isReadable(bytes) {
  if (bytes.length === 1) return true;
  const end = endOf(bytes, 1);
  return /^\x0d([\xa0-\xbf]|\xd9.)\w+$/s.test(bytes.toString('latin1', 0, end)) && (end === bytes.length || endOf(bytes, end) === bytes.length);
}
