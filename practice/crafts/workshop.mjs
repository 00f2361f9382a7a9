// What all workshops do alike: they look whether it can be done, take their price, and do it.
import { BAG_PLACES } from '../things/items.mjs';

// What an order says that can't be carried out.
export const refuse = (refusal) => ({ refusal });

// The answers and refusals for a table of request types. A row's `order(player, request)` says why not as { refusal }, or
// what it costs and how it goes as { price, carryOut }. `tell(player, outcome)` answers; an outcome with a `refusal` is none.
export function workshop(rows) {
  const answers = {}, refusals = {};
  for (const [type, { order, currency = 'gold', fillsBag = true, tell = tellResult(`${type}_result`) }] of Object.entries(rows)) {
    refusals[type] = (player) => tell(player, { refusal: 'refused' });
    answers[type] = (world, player, request) => {
      const { record } = player;
      const { price, carryOut, ...refused } = order(player, request);
      if (refused.refusal) return tell(player, refused);
      if (record[currency] < price) return tell(player, { refusal: `not_enough_${currency}` });
      if (fillsBag && record.items.length >= BAG_PLACES) return tell(player, { refusal: 'bag_full' });
      record[currency] -= price;
      const outcome = carryOut();
      world.store.changed();
      tell(player, outcome);
    };
  }
  return { answers, refusals };
}

const tellResult = (type) => (player, { refusal, ...outcome }) => (
  player.send(type, { success: !refusal, message: refusal ?? '', newGold: player.record.gold, ...outcome }));
