// Lists the texts that code or data ask for and a language lacks, and those whose gaps differ between languages.
import { readFileSync, readdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const read = (...path) => readFileSync(join(root, ...path), 'utf8');
const rows = (name) => JSON.parse(read('assets', 'data', `${name}.json`));

// The first words of keys; any other dotted word is something else.
const NAMESPACES = 'account|auth|btn|building_skin|clan|createlisting|currency|death|decor|delete|feedboost|feedquest|item|label|loading|log|login|logout|' +
  'map|market|mb|monster|mount|msg|network|npc|pet|quest|rename|report|server|stat|title|tradenpc|ui|voice.error|voice.toast';
const KEY = new RegExp(`(["'])((?:${NAMESPACES})\\.[a-z0-9_.]*[a-z0-9_])\\1`, 'g');
const FILE_ENDING = /\.(ogg|wav|png|json|mjs)$/;
const SETTINGS = new Set(['auth.username', 'auth.password']); // of the device

const asked = new Map(); // key → who asks for it
const ask = (key, where) => FILE_ENDING.test(key) || SETTINGS.has(key) || asked.set(key, asked.get(key) ?? where);

function search(folder, ending) {
  for (const file of readdirSync(join(root, folder), { recursive: true }).filter((name) => ending.test(name) && !name.startsWith('tests')))
    read(folder, file).split('\n').forEach((line, index) => {
      const code = line.replace(/(^|\s)\/\/.*/, '').replace(/GetServerMsg\("[^"]*"/, '');  // the beginning of a key
      for (const [, , key] of code.matchAll(KEY)) ask(key, `${folder}/${file}:${index + 1}`);
    });
}
search('src', /\.(cpp|h)$/);
search('practice', /\.mjs$/);
search('assets/data', /\.json$/);

// Keys that code puts together.
const STATS = 'health damage speed attackspeed armor accuracy lifesteal counter critical ironup matup woodup';
for (const stat of STATS.split(' ')) ask(`stat.${stat}`, 'a stat');
for (const currency of ['gold', 'red_diamond', 'green_diamond', 'quest_point']) ask(`currency.${currency}.name`, 'a currency');
for (const { type } of rows('items')) for (const text of ['name', 'desc']) ask(`item.${type}.${text}`, 'assets/data/items.json');
for (const { type, tiers, slot } of rows('items')) {
  const hasNameForEachTier = slot || type === 'food' || type === 'stone';
  if (hasNameForEachTier) for (let tier = 0; tier < tiers; tier++) ask(`item.${type}.name.${tier}`, 'assets/data/items.json');
}
for (const { id, mode } of rows('maps')) ask(`map.name.${mode === 'mount_battle' ? mode : id}`, 'assets/data/maps.json');
for (const { id, opens, crafts, welcomes } of rows('npcs')) {
  if (crafts || welcomes) ask(`npc.says.${id}`, 'assets/data/npcs.json');
  for (const panel of opens) ask(`npc.opens.${panel}`, 'assets/data/npcs.json');
}
for (const { id, type } of rows('monsters')) if (type !== 'monster') ask(`msg.boss_escaped.${id}`, 'practice/fights/bosses.mjs');
for (const { type } of rows('mounts')) for (const text of ['name', 'desc']) ask(`mount.${type}.${text}`, 'assets/data/mounts.json');
for (const { filter, resultItemType } of rows('trades')) {
  ask(`tradenpc.filter.${filter}`, 'assets/data/trades.json');
  if (resultItemType.startsWith('box-')) ask(`shop.${resultItemType}.name`, 'assets/data/trades.json');
}

const faults = [];
const gaps = (text) => [...new Set(text.match(/\{\d+/g))].sort().join();
const english = JSON.parse(read('assets', 'Localization', 'en.json'));
for (const language of ['en', 'vi']) {
  const texts = JSON.parse(read('assets', 'Localization', `${language}.json`));
  for (const [key, where] of asked) if (!texts[key]) faults.push(`${language}.json lacks "${key}" (${where})`);
  for (const [key, text] of Object.entries(texts))
    if (english[key] === undefined) faults.push(`en.json lacks "${key}" (${language}.json has it)`);
    else if (gaps(text) !== gaps(english[key])) faults.push(`"${key}" has other gaps in ${language}.json than in en.json`);
}
for (const fault of faults) console.error(fault);
console.log(`${asked.size} texts in use, ${faults.length} faults`);
process.exit(faults.length ? 1 : 0);
