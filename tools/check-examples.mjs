// Compiles the examples in docs/writing.md: each block of C++ that begins with an #include. Exits with 1 if one does not.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';

const page = 'docs/writing.md';
const folder = new URL('..', import.meta.url);
const text = readFileSync(new URL(page, folder), 'utf8');
const compiler = ['clang++-19', '-std=c++20', '-fsyntax-only', '-Wall', '-Wextra', '-Werror',
  '-Wno-missing-field-initializers', '-Isrc', '-x', 'c++', '-'];

const examples = [...text.matchAll(/(?<=^```cpp\n)#include.*?(?=^```)/gms)];
const broken = examples.filter(({ 0: code, index }) => {
  const line = text.slice(0, index).split('\n').length;
  const input = `#line ${line} "${page}"\n${code}`;
  return spawnSync(compiler[0], compiler.slice(1), { cwd: folder, input, stdio: ['pipe', 'inherit', 'inherit'] }).status !== 0;
});
if (!examples.length || broken.length) {
  console.log(`${broken.length} of ${examples.length} examples in ${page} do not compile`);
  process.exit(1);
}
console.log(`${examples.length} examples compile`);
