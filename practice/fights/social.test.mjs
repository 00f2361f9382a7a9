// Who answers somebody who speaks.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { answers } from './social.mjs';

test('the nearest bot in earshot answers a person, and bots never each other', () => {
  const [here, elsewhere] = [{}, {}];
  const replies = [];
  const bot = (name, x, more = {}) => ({ player: { isBot: true, map: here, x, y: 0, ...more }, chatBack: () => replies.push(name) });
  const bots = [bot('next', 3), bot('near', 2), bot('dead', 1, { isDead: true }), bot('on another map', 0, { map: elsewhere })];
  const speak = (player, message = 'hello') => answers.sendChat({ bots, tell: () => {} }, { map: here, y: 0, ...player }, { message });
  speak({ x: 0 });
  speak({ x: 0 }, '  ');
  speak({ x: 50 });
  speak({ x: 0, isBot: true });
  assert.deepEqual(replies, ['near']);
});
