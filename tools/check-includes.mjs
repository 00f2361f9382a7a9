// Says which files include a folder that they may not. The order of the folders stands in CMakeLists.txt. Exits with 1
// if any does.
import { readdirSync, readFileSync } from 'node:fs';

const root = new URL('../', import.meta.url);
const [, list] = readFileSync(new URL('CMakeLists.txt', root), 'utf8').match(/set\(LAYERS([^)]*)\)/);
const layers = [...list.matchAll(/"([^"]+)"/g)].map(([, layer]) => layer.split(' '));
const level = (folder) => layers.findIndex((layer) => layer.includes(folder));

let wrong = 0;
for (const folder of readdirSync(new URL('src/', root))) {
  if (level(folder) < 0) {
    console.log(`src/${folder}/ is missing from LAYERS in CMakeLists.txt`);
    ++wrong;
  }
  for (const file of readdirSync(new URL(`src/${folder}/`, root))) {
    const text = readFileSync(new URL(`src/${folder}/${file}`, root), 'utf8');
    for (const [, other] of text.matchAll(/^#include "(\w+)\//gm)) {
      if (other === folder || level(other) < level(folder)) continue;
      console.log(`src/${folder}/${file} includes ${other}/`);
      ++wrong;
    }
  }
}
if (wrong) process.exit(1);
console.log('Includes point one way');
