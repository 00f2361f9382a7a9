// Says which files use a folder that they may not. The order of the folders of src/ stands in CMakeLists.txt, that of
// practice/ here. Exits with 1 if any does.
import { readdirSync, readFileSync } from 'node:fs';

const root = new URL('../', import.meta.url);
const read = (path) => readFileSync(new URL(path, root), 'utf8');
const filesIn = (folder) => readdirSync(new URL(folder, root), { withFileTypes: true }).filter((it) => it.isFile()).map((it) => it.name);
const foldersIn = (folder) => readdirSync(new URL(folder, root), { withFileTypes: true }).filter((it) => it.isDirectory()).map((it) => it.name);

let wrong = 0;
const complain = (text) => { console.log(text); ++wrong; };

// Each layer uses those before it; the folders of one layer are neighbours, and never use each other.
function check(top, layers, used) {
  const level = (folder) => layers.findIndex((layer) => layer.includes(folder));
  for (const folder of foldersIn(top)) {
    if (level(folder) < 0) complain(`${top}${folder}/ has no place among the layers`);
    for (const file of filesIn(`${top}${folder}/`))
      for (const other of used(file, read(`${top}${folder}/${file}`)))
        if (other !== folder && level(other) >= level(folder)) complain(`${top}${folder}/${file} uses ${other}/`);
  }
}

const [, list] = read('CMakeLists.txt').match(/set\(LAYERS([^)]*)\)/);
check('src/', [...list.matchAll(/"([^"]+)"/g)].map(([, layer]) => layer.split(' ')),
      (file, text) => [...text.matchAll(/^#include "(\w+)\//gm)].map(([, folder]) => folder));

// Tests may use whatever they like.
check('practice/', ['world', 'things', 'fights', 'clans', 'crafts', 'web', 'tests'].map((folder) => [folder]),
      (file, text) => file.endsWith('.test.mjs') ? [] : [...text.matchAll(/(?:from|import\() ?'\.\.\/(\w+)\//g)].map(([, folder]) => folder));

if (wrong) process.exit(1);
console.log('Includes point one way');
