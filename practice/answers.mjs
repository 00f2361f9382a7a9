// Who answers which message. Each part of the game brings its own table: message type → answer(world, player, message).
import * as autofarm from './autofarm.mjs';
import * as combat from './combat.mjs';
import * as items from './items.mjs';
import * as loot from './loot.mjs';
import * as monsters from './monsters.mjs';
import * as movement from './movement.mjs';
import * as social from './social.mjs';
import * as tiles from './tiles.mjs';

const answers = new Map([autofarm, combat, items, loot, monsters, movement, social, tiles].flatMap((part) => Object.entries(part.answers)));

const reported = new Set();

// One broken message costs itself and nothing else; a kind of message is reported once, or its sender could fill the
// disk. What nobody answers yet is ignored.
export function hear(world, player, type, message) {
  try {
    answers.get(type)?.(world, player, message ?? {});
  } catch (error) {
    if (!reported.has(type)) console.error(`"${type}" from ${player.username} failed:`, error);
    reported.add(type);
  }
}
