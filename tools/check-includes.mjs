// Says which files include against the order of the folders (docs/architecture.md). Exits with 1 if any does.
import { readdirSync, readFileSync } from 'node:fs';

const ORDER = ['engine', 'protocol', 'ui', 'session', 'items', 'world', 'actors', 'monsters', 'hud', 'app'];
const source = new URL('../src/', import.meta.url);
let wrong = 0;
for (const folder of readdirSync(source)) {
  for (const file of readdirSync(new URL(`${folder}/`, source))) {
    const text = readFileSync(new URL(`${folder}/${file}`, source), 'utf8');
    for (const [, other] of text.matchAll(/^#include "(\w+)\//gm)) {
      if (ORDER.indexOf(other) <= ORDER.indexOf(folder)) continue;
      console.log(`src/${folder}/${file} includes ${other}/`);
      ++wrong;
    }
  }
}
if (wrong) process.exit(1);
console.log('Includes point one way');
