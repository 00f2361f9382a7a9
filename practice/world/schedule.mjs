// When what happens on a player's map. Every part of the game that has a clock tells of it.
import { ask } from './answers.mjs';

export const answers = {
  event_schedule_request(world, player) {
    const now = Date.now();
    player.send('event_schedule', { serverTime: now, entries: ask('events', world, player.map, now).flat() });
  },
};
