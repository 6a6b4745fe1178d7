import { readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { expect, test } from 'vitest';

const source = join(import.meta.dirname, '..');

test.each([
  ['concerns every element, but what comes with the first screen', /@property|^\s*::highlight/m, ['wholePage.css']],
  [
    'looks for any element of a kind below a first or last one',
    /:(first|last|only|nth)-[^,{}]*[\s>+~][a-z]+\s*[,{]/,
    [],
  ],
  ['styles the whole page anew for each element that comes anywhere', /(^|[\s>+~,]):has\(/m, []],
])('no rule %s', (_, costly, expected) => {
  const sheets = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.css'));
  const found = sheets.filter((name) => costly.test(readFileSync(join(source, name), 'utf8')));
  expect(found.map((name) => basename(name))).toEqual(expected);
});
