import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

const source = join(import.meta.dirname, '..');

test('no later style sheet lets the browser style the whole page anew', () => {
  const sheets = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.css'));
  const concernsAll = (name: string) => /@property|^\s*::highlight/m.test(readFileSync(join(source, name), 'utf8'));
  expect(sheets.filter(concernsAll)).toEqual([join('app', 'wholePage.css')]);
});
