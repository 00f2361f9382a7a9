import assert from 'node:assert/strict';
import { test } from 'node:test';
import { enter } from '../tests/testServer.mjs';

test('the code for finery brings the next finer one each time, for all to see', async () => {
  const anna = await enter('anna');
  const ben = await enter('ben');
  const seen = [];
  for (let i = 0; i < 5; i++) {
    anna.send('redeem_giftcode', { code: 'finery' });
    assert.ok((await anna.hear('giftcode_result')).success);
    const { username, nametag, clanNametag } = await ben.hear('vfx_nametag');
    assert.equal(username, 'anna');
    assert.equal(clanNametag, nametag);
    seen.push([nametag, (await ben.hear('vfx_aura')).aura, (await ben.hear('vfx_anim')).vfxAnim]);
    anna.forget();
    ben.forget();
  }
  assert.deepEqual(seen, [[4, 'aura_merit_4', 1], [3, 'aura_merit_3', 1], [2, 'aura_merit_2', 1], [1, 'aura_merit_1', 1], [0, '', 0]]);
  anna.leave();
  ben.leave();
});
