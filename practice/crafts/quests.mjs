// The daily quests, each of another kind: three on the first day, and more on the day after all were done. Each brings points,
// and all together a reward of more.
import crypto from 'node:crypto';
import { WILD } from '../clans/pets.mjs';
import { oneOf, wholeBetween } from '../world/chance.mjs';
import * as data from '../world/data.mjs';
import { today } from '../world/days.mjs';
import { countStack, isSpare, sendItems, takeFromStack } from '../things/items.mjs';
import { log } from '../world/logs.mjs';
import { giveLoot } from '../things/loot.mjs';

const MORE_KINDS = 2;  // for whoever has done all
const POINTS_PER_QUEST = 5;
const CLAIM_POINTS = 50;
const REROLL_PRICE = 10;      // green diamonds
const HARVEST_CHANCE = 0.15;  // of a stone in each tree or rock, once it is switched on

const EASY_PREY = [...data.monsters.values()].filter(({ type, experience }) => type === 'monster' && experience <= 20);

const hasLines = ({ stats }, lines) => lines.every((line) => stats.some(({ key }) => key === line));

const hunt = (id, target) => ({ monsterId: id, monsterName: data.titleOf(id), target });

// What a quest of each kind asks for, and which items it takes. Players meet them in this order.
const KINDS = {
  kill_monster: { draw: () => hunt(oneOf(EASY_PREY).id, wholeBetween(3, 6)) },
  submit_resource: {
    draw: () => ({ itemType: oneOf(['wood', 'iron', 'material']), target: 5 * wholeBetween(2, 5) }),
    takes: (item, { itemType }) => item.itemType === itemType,
  },
  submit_soup_lines: {
    draw: () => ({ lines: [oneOf(['Health', 'Speed', 'Armor'])] }),  // from the food that monsters leave
    takes: (item, { lines }) => item.itemType === 'soup' && hasLines(item, lines),
  },
  submit_currency: { draw: () => ({ currency: 'gold', target: 50 * wholeBetween(1, 4) }) },
  kill_pet: { draw: () => ({ petType: oneOf(WILD) }) },
  submit_potion: {
    draw: () => ({ hp: 10 * wholeBetween(3, 12) }),  // the shop has none that heals more
    takes: (item, { hp }) => item.itemType === 'potion' && item.stats.some(({ key, value }) => key === 'HealHp' && value >= hp),
  },
  submit_stone: {
    draw: () => ({ evolved: wholeBetween(0, 2), target: wholeBetween(1, 3) }),
    takes: (item, { evolved }) => item.itemType === 'stone' && item.evolved === evolved,
  },
  submit_rune_lines: {
    draw: () => ({ lines: ['Damage', oneOf(['Armor', 'Speed'])] }),
    takes: (item, { lines }) => item.itemType === 'rune' && hasLines(item, lines),
  },
  submit_equip_evolved: {
    draw: () => ({ itemType: oneOf(['weapon', 'helmet', 'armor', 'cloak', 'boots']) }),
    takes: (item, { itemType }) => item.itemType === itemType && item.evolved > 0,
  },
  submit_equip_lines: {
    draw: () => ({ itemType: oneOf(['helmet', 'boots', 'cloak']), lines: ['Damage', 'Speed'] }),
    takes: (item, { itemType, lines }) => item.itemType === itemType && hasLines(item, lines),
  },
  pvp_kill: { draw: () => ({ target: wholeBetween(2, 3) }) },
};

// Before the village's gate, and of the food that everybody has.
const FIRST_DAY = {
  kill_monster: hunt('slime', 5), submit_resource: { itemType: 'wood', target: 10 }, submit_soup_lines: { lines: ['Armor'] },
};

const newQuest = (kind, wish = KINDS[kind].draw()) => ({
  id: crypto.randomUUID(), kind, target: 1, progress: 0, done: false, monsterId: '', monsterName: '', itemType: '', currency: '', lines: [], evolved: 0,
  hp: 0, petType: '', ...wish,
});

// Every kind can ask for several things.
function otherThan(old) {
  const asks = ({ id, progress, ...rest }) => JSON.stringify(rest);
  let quest;
  do quest = newQuest(old.kind); while (asks(quest) === asks(old));
  return quest;
}

export const newRecord = () => ({ questPoints: 0, quests: null });

const isFinished = ({ quests }) => quests.every(({ done }) => done);

function drawQuests(last) {
  if (!last) return Object.entries(FIRST_DAY).map(([kind, wish]) => newQuest(kind, wish));
  return Object.keys(KINDS).slice(0, last.quests.length + (isFinished(last) ? MORE_KINDS : 0)).map((kind) => newQuest(kind));
}

// Today's quests; those of the last day are forgotten.
function boardOf({ world, record }) {
  const { date } = today(world);
  if (record.quests?.date !== date) record.quests = { date, claimed: false, stoneHarvest: false, quests: drawQuests(record.quests) };
  return record.quests;
}

const isClaimable = (board) => !board.claimed && isFinished(board);

export function sendQuests(player) {
  const board = boardOf(player);
  player.send('quest_state', {
    ...board, resetAtMs: today(player.world).endsAt, claimable: isClaimable(board), claimPoint: CLAIM_POINTS, rerollCost: REROLL_PRICE,
    point: player.record.questPoints,
  });
}

export const replay = [{ progress: 0.4, tell: sendQuests }];

function advance(player, quest, amount) {
  quest.progress = Math.min(quest.progress + amount, quest.target);
  if (quest.progress === quest.target) {
    quest.done = true;
    player.record.questPoints += POINTS_PER_QUEST;
    const { quests } = boardOf(player);
    log(player.world, player.record, 'quest_done', { done: quests.filter(({ done }) => done).length, total: quests.length });
  }
  player.world.store.changed();
  sendQuests(player);
}

function advanceAll(player, fits) {
  if (player.isBot) return;
  for (const quest of boardOf(player).quests.filter((one) => !one.done && fits(one))) advance(player, quest, 1);
}

export const slew = (player, { id }) => advanceAll(player, ({ kind, monsterId }) => kind === 'kill_monster' && monsterId === id);
export const defeated = (player) => advanceAll(player, ({ kind }) => kind === 'pvp_kill');
export const overcame = (player, { type }) => advanceAll(player, ({ kind, petType }) => kind === 'kill_pet' && petType === type);

export function felled(player) {
  if (player.isBot || !boardOf(player).stoneHarvest || Math.random() > HARVEST_CHANCE) return;
  giveLoot(player, [{ kind: 'item_drop', type: 'stone', amount: 1, evolved: 0 }]);
}

// The answer to every request is the board. Where it does not change, a notice says why.
function refuse(player, key = 'msg.refused') {
  player.notify(key);
  sendQuests(player);
}

const find = (player, questId) => boardOf(player).quests.find(({ id, done }) => id === questId && !done);

// All at once, as it needs no picking.
function payIn(player, quest) {
  const { record } = player;
  const { currency, target } = quest;
  if (record[currency] < target) return refuse(player, `msg.not_enough_${currency}`);
  record[currency] -= target;
  player.sendProfile();
  advance(player, quest, target);
}

// As much of one kind as is still missing.
function handIn(player, quest, playerItemId, amount) {
  const item = player.record.items.find(({ id }) => id === playerItemId);
  if (!item || !isSpare(item) || !KINDS[quest.kind].takes?.(item, quest)) return refuse(player, 'msg.item_not_found');
  const count = Math.min(quest.target - quest.progress, countStack(player, item), amount > 0 ? Math.trunc(amount) : Infinity);
  takeFromStack(player, item, count);
  sendItems(player);
  advance(player, quest, count);
}

export const answers = {
  quest_request: (world, player) => sendQuests(player),

  quest_submit(world, player, { questId, playerItemId, amount }) {
    const quest = find(player, questId);
    if (!quest) return refuse(player);
    if (quest.kind === 'submit_currency') payIn(player, quest);
    else handIn(player, quest, playerItemId, amount);
  },

  quest_claim(world, player) {
    const board = boardOf(player);
    if (!isClaimable(board)) return refuse(player);
    board.claimed = true;
    player.record.questPoints += CLAIM_POINTS;
    log(world, player.record, 'quest_claim', { point: CLAIM_POINTS });
    sendQuests(player);
  },

  quest_stone_harvest(world, player) {
    const board = boardOf(player);
    if (!board.claimed) return refuse(player);
    board.stoneHarvest = true;
    log(world, player.record, 'stone_harvest_on');
    player.notify('msg.stone_harvest_on', Math.round(1 / HARVEST_CHANCE));
    sendQuests(player);
  },

  // Another one of its kind, that asks for something else. A quest of yesterday is gone, and costs nothing.
  quest_reroll(world, player, { questId, date }) {
    const board = boardOf(player);
    const quest = find(player, questId);
    if (!quest || board.date !== date) return refuse(player);
    if (player.record.green_diamond < REROLL_PRICE) return refuse(player, 'msg.not_enough_green_diamond');
    player.record.green_diamond -= REROLL_PRICE;
    board.quests[board.quests.indexOf(quest)] = otherThan(quest);
    world.store.changed();
    player.sendProfile();
    sendQuests(player);
  },
};

export const refusals = Object.fromEntries(['quest_submit', 'quest_claim', 'quest_stone_harvest', 'quest_reroll'].map((type) => [type, (player) => refuse(player)]));

export const controls = {
  // {username}: today there are quests of every kind.
  allQuests(world, body, player) {
    boardOf(player).quests = Object.keys(KINDS).map((kind) => newQuest(kind));
    sendQuests(player);
  },
  // {username, points?}: all quests of the day are done; the player has so many points.
  quests(world, { points }, player) {
    for (const quest of boardOf(player).quests) Object.assign(quest, { progress: quest.target, done: true });
    player.record.questPoints = points ?? player.record.questPoints;
    sendQuests(player);
  },
};
