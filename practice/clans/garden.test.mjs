// The clan's garden: who may do what in it, and how neighbours bring better seeds.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BAG_PLACES } from '../things/items.mjs';
import { ask, control, enter, give, itemsOf, sleep } from '../tests/testServer.mjs';

const GROW_MS = 2000;

// Members of a clan with land, and the id of its garden.
async function gardeners(...names) {
  const clients = [];
  for (const username of names) {
    clients.push(await enter(username));
    await control('giveClan', { username, name: `Garden of ${names[0]}` });
  }
  const { id } = await control('clanLand', { username: names[0], at: 'garden' });
  await control('garden', { username: names[0], growMs: GROW_MS });
  const act = (client, plot, action, seed = -1) => ask(client, 'gardenActionRequest', { objectId: id, plot, action, seed }, 'garden_result');
  const look = (client) => ask(client, 'gardenOpenRequest', { objectId: id }, 'garden_state');
  return { clients, id, act, look };
}

const seedsOf = async (client) => (await itemsOf(client)).filter(({ itemType }) => itemType === 'seed').map(({ evolved, quantity }) => [evolved, quantity]);

test('the first garden brings seeds and a greeting, once, and a sown seed leaves the bag', async () => {
  const { clients: [ada, ann], act, look } = await gardeners('ada', 'ann');
  const { plots, cols } = await look(ada);
  assert.deepEqual([plots.length, cols, plots[0].seed, plots[0].bonus, plots[0].bonusYield], [18, 6, -1, -1, -1]);
  const greeting = ({ key }) => key === 'msg.garden.neighbour';
  await ada.hear('notify', greeting);
  await look(ada);
  assert.ok(!ada.heard.some(({ type, payload }) => type === 'notify' && greeting(payload)));
  await look(ann);
  await ann.hear('notify', greeting);
  assert.deepEqual([await seedsOf(ada), await seedsOf(ann)], [[[0, 8], [1, 4]], []]);
  await ask(ann, 'request_replay', undefined, 'load_complete');  // she still looks at it
  ann.forget();
  const { ok, stacks } = await act(ada, 3, 'sow', 1);
  assert.deepEqual([ok, stacks.map(({ evolved, quantity }) => [evolved, quantity])], [true, [[1, 3]]]);
  const { seed, yield: yld, owner, mine } = (await ann.hear('garden_state', ({ plots: now }) => now[3].seed >= 0)).plots[3];  // Tam sows, too
  assert.deepEqual([seed, yld, owner, mine], [1, 1, 'ada', false]);
  assert.equal((await act(ada, 3, 'sow', 1)).message, 'msg.garden.taken');
  assert.equal((await act(ada, 4, 'sow', 7)).message, 'msg.seed_missing');
  assert.equal((await act(ada, '__proto__', 'sow', 1)).message, 'msg.garden.gone');
});

test('anybody waters, and only who sowed it harvests', async () => {
  const { clients: [bea, ben], act } = await gardeners('bea', 'ben');
  await give('bea', { type: 'seed', evolved: 12, quantity: 1 });  // of the third tier, yields 3
  await act(bea, 0, 'sow', 12);
  assert.equal((await act(ben, 0, 'care')).message, 'msg.garden.not_thirsty');
  await sleep(GROW_MS / 2000 + 0.05);
  assert.equal((await act(ben, 0, 'care')).ok, true);
  assert.equal((await act(bea, 0, 'harvest')).message, 'msg.garden.not_ripe');
  await sleep(GROW_MS / 2000 + 0.05);
  assert.equal((await act(ben, 0, 'harvest')).message, 'msg.garden.not_yours');
  for (const [type, evolved] of [['herb', 2], ['seed', 12]]) await give('bea', { type, evolved });
  await give('bea', { type: 'boots', count: BAG_PLACES - (await itemsOf(bea)).length });  // full, but these rows have room
  await control('roll', { username: 'bea', lucky: false });
  const { gains, message } = await act(bea, 0, 'harvest');
  assert.deepEqual([gains, message], [[{ itemType: 'herb', evolved: 2, quantity: 3 }], 'msg.garden.harvested_no_seed']);
});

test('two that ripen together cross the one between them that ripens later', async () => {
  const { clients: [cleo], act, look } = await gardeners('cleo');
  await give('cleo', { type: 'seed', evolved: 0, quantity: 5 });
  for (const plot of [0, 6, 7, 8, 14]) await act(cleo, plot, 'sow', 0);
  await sleep(GROW_MS / 2000 + 0.05);
  for (const plot of [0, 6, 8, 14]) await act(cleo, plot, 'care');
  await sleep(5.5);
  await act(cleo, 7, 'care');
  await sleep(GROW_MS / 2000 + 0.05);
  const { plots } = await look(cleo);
  assert.deepEqual([plots[7].bonus, plots[7].bonusYield, plots[6].bonus], [1, 2, -1]);
  const { gains, message } = await act(cleo, 7, 'harvest');
  assert.deepEqual([gains[1], message], [{ itemType: 'seed', evolved: 6, quantity: 1 }, 'msg.garden.harvest_cross']);
});

test('a stranger finds the gate shut', async () => {
  const [{ id }, finn] = [await gardeners('dora'), await enter('finn')];
  const { action, ok } = await ask(finn, 'gardenOpenRequest', { objectId: id }, 'garden_result');
  assert.deepEqual([action, ok], ['open', false]);
});
