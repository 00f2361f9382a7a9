// What clans store, give for their level and for their land's upkeep, and how they dress their buildings.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ask, control, enter, itemsOf } from '../tests/testServer.mjs';

const quantities = (items, type) => items.filter(({ itemType }) => itemType === type).map(({ quantity }) => quantity);
const order = (client, ...types) => client.heard.map(({ type }) => type).filter((type) => types.includes(type));

test('everybody stores; to take, a rank needs the right, which the leader gives', async () => {
  const [ada, bob] = [await enter('ada'), await enter('bob')];
  for (const username of ['ada', 'bob']) await control('giveClan', { username, name: 'Foxes' });
  const { id: objectId } = await control('clanLand', { username: 'ada', at: 'storage' });
  await control('give', { username: 'bob', type: 'wood', quantity: 50, count: 2 });
  const [row] = (await itemsOf(bob)).filter(({ itemType }) => itemType === 'wood');
  const LISTS = ['load_player_items', 'clan_storage_list'];

  // More than lies in the row: the other one gives the rest.
  ada.forget();
  assert.equal((await ask(bob, 'clanStorageDepositRequest', { playerItemId: row.id, quantity: 70, objectId }, 'clan_storage_result')).ok, true);
  assert.deepEqual(order(bob, ...LISTS), LISTS);
  const { slots, items } = await ada.hear('clan_storage_list');
  assert.deepEqual([slots, quantities(items, 'wood')], [20, [50, 20]]);
  const left = await itemsOf(bob);
  assert.deepEqual(quantities(left, 'wood'), [30]);
  assert.ok(items.every(({ id }) => left.every((item) => item.id !== id)));

  const take = (client, quantity) => ask(client, 'clanStorageWithdrawRequest', { storageItemId: items[0].id, quantity }, 'clan_storage_result');
  assert.equal((await take(bob, 10)).message, 'msg.clan_storage.no_right');
  const permit = (client, rank, allowed) => ask(client, 'clanStoragePermSetRequest', { objectId, rank, allowed }, 'clan_storage_perm');
  assert.ok(!(await permit(bob, 'member', true)).ranks.includes('member'));
  assert.ok((await permit(ada, 'member', true)).ranks.includes('member'));
  assert.ok((await permit(ada, 'leader', false)).ranks.includes('leader'));
  assert.equal((await take(bob, 10)).ok, true);
  assert.deepEqual(order(bob, ...LISTS), [...LISTS].reverse());
  assert.deepEqual(quantities(await itemsOf(bob), 'wood'), [40]);
  assert.equal((await take(ada, 10)).ok, true);
  assert.ok((await itemsOf(ada)).every(({ playerId }) => playerId === 'ada'));
});

test('a full row of stones is a new level; stones of an open row come back', async () => {
  const cleo = await enter('cleo');
  await control('giveClan', { username: 'cleo', name: 'Owls' });
  const { clanId } = await control('clanLand', { username: 'cleo' });
  const { id: itemId } = await control('give', { username: 'cleo', type: 'stone', quantity: 3 });
  const give = () => ask(cleo, 'clanLevelDepositRequest', { itemId }, 'clan_level_result');
  const { success, op, stacks } = await give();
  assert.deepEqual([success, op, stacks[0].quantity], [true, 'deposit', 2]);
  assert.equal((await cleo.hear('clan_level_state')).stones[0], 1);
  for (const [scope, type] of [['player', 'clan_stone_deposit'], ['clan', 'level_stone_deposit']])
    await cleo.hear('log_new', (line) => line.scope === scope && line.entry.type === type);
  // No file could keep a number of 64 bits.
  assert.equal((await ask(cleo, 'clanLevelWithdrawRequest', { tier: 0n }, 'clan_level_result')).stacks[0].quantity, 3);
  await control('clanLevel', { username: 'cleo', stones: [19, 0, 0, 0, 0] });
  await give();
  assert.equal((await cleo.hear('clan_level_state')).level, 1);
  assert.deepEqual((await cleo.hear('log_new', ({ entry }) => entry.type === 'clan_daily_merit')).entry.args, { level: 1, merit: 1 });
  assert.equal((await cleo.hear('clan_info', ({ clan }) => clan.clanWarMerit > 0)).clan.clanWarMerit, 1);
  assert.equal((await give()).message, 'msg.clan_level.changed');
  assert.equal((await ask(cleo, 'clanLevelWithdrawRequest', { tier: 0 }, 'clan_level_result')).success, false);
  assert.equal((await ask(cleo, 'clanLevelInfoRequest', { clanId }, 'clan_level_state')).level, 1);
  assert.equal((await cleo.hear('clan_upkeep_state')).clanId, clanId);
});

test('without upkeep buildings count down and wear away until it is paid', async () => {
  const dan = await enter('dan');
  await control('giveClan', { username: 'dan', name: 'Herons' });
  const { id: itemId } = await control('give', { username: 'dan', type: 'iron', quantity: 50 });
  dan.forget();
  await control('clanLevel', { username: 'dan', stock: { iron: 0 } });
  assert.ok((await dan.hear('clan_zone_upkeep')).decayAt > Date.now());
  await control('clanLevel', { username: 'dan', wearSeconds: 0 });
  await dan.hear('clan_object_damaged');
  await dan.hear('clan_zone_upkeep', ({ decayAt }) => decayAt === 0);
  dan.forget();
  const { success, stacks } = await ask(dan, 'clanUpkeepDepositRequest', { itemId, quantity: 20 }, 'clan_level_result');
  assert.deepEqual([success, stacks[0].quantity], [true, 30]);
  assert.equal((await dan.hear('clan_zone_upkeep')).decayAt, 0);
  const { iron, decayAt } = await dan.hear('clan_upkeep_state', (state) => state.iron > 0);
  assert.deepEqual([iron, decayAt], [20, 0]);
  assert.equal((await ask(dan, 'clanUpkeepWithdrawRequest', { type: 'iron', quantity: 5 }, 'clan_level_result')).stacks[0].quantity, 35);
});

test('a building wears a look that its clan has won, and no other one wears it', async () => {
  const emil = await enter('emil');
  await control('giveClan', { username: 'emil', name: 'Wolves' });
  const { id: objectId } = await control('clanLand', { username: 'emil', at: 'storage' });
  const { id: other } = await control('clanLand', { username: 'emil', add: ['storage'], at: 'storage' });
  const { id: skinId } = await control('giveBuildingSkin', { username: 'emil', skinKey: 'frost', buildingType: 'storage' });
  const states = async (id) => (await ask(emil, 'building_skin_list', { objectId: id }, 'building_skin_list')).skins.map(({ state }) => state);
  const wear = (id, skin) => ask(emil, 'building_skin_apply', { objectId: id, skinId: skin }, 'building_skin_result');
  assert.deepEqual(await states(objectId), ['free']);
  assert.equal((await wear(objectId, skinId)).ok, true);
  assert.equal((await emil.hear('clan_object_skin')).skin, 'frost');
  assert.deepEqual([await states(objectId), await states(other)], [['here'], ['used']]);
  assert.equal((await wear(other, skinId)).ok, false);
  await wear(objectId, '');
  assert.deepEqual(await states(other), ['free']);
});
