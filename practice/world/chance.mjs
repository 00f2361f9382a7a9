// Random numbers: sources that repeat themselves, for laying out maps and for tests, and what the game draws from.

// The same text always gives the same numbers from [0, 1).
export function seeded(text) {
  let seed = 2166136261;
  for (const letter of text) seed = Math.imul(seed ^ letter.charCodeAt(0), 16777619);
  return sequence(seed);
}

// As does the same whole number.
export function sequence(seed) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

export const between = (low, high, random = Math.random) => low + random() * (high - low);
export const wholeBetween = (low, high, random = Math.random) => low + Math.floor(random() * (high - low + 1));
export const oneOf = (list, random = Math.random) => list[Math.floor(random() * list.length)];

// Picks a key of { key: weight }.
export function weighted(weights, random = Math.random) {
  let rest = random() * Object.values(weights).reduce((sum, weight) => sum + weight, 0);
  for (const [key, weight] of Object.entries(weights)) {
    rest -= weight;
    if (rest < 0) return key;
  }
  return Object.keys(weights)[0];
}
