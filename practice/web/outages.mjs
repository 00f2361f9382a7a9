// A line that fails at random moments for random times: either every connection breaks and none can be made, or all
// stay open and carry nothing.
import { between, sequence } from '../world/chance.mjs';

const SHORTEST_SECONDS = 0.2;
const LONGEST_SECONDS = 8;
const USUAL_SECONDS = (LONGEST_SECONDS - SHORTEST_SECONDS) / Math.log(LONGEST_SECONDS / SHORTEST_SECONDS);

const pause = (seconds) => new Promise((resolve) => { setTimeout(resolve, seconds * 1000); });

// For so many seconds the line is dead for about this share of the time. The same seed fails at the same moments.
export async function failNowAndThen(network, { seed, seconds, share }) {
  const random = sequence(seed);
  const end = performance.now() + seconds * 1000;
  while (true) {
    await pause(between(0, 2, random) * USUAL_SECONDS * (1 - share) / share);
    if (performance.now() > end) return;
    const length = SHORTEST_SECONDS * (LONGEST_SECONDS / SHORTEST_SECONDS) ** random();  // short ones are the most
    const kind = random() < 0.5 ? 'broken' : 'silent';
    const set = (on) => (kind === 'broken' ? network.setBroken(on) : network.setSilent(on));
    console.log(`the line is ${kind} for ${length.toFixed(1)} s`);
    set(true);
    await pause(length);
    set(false);
  }
}
