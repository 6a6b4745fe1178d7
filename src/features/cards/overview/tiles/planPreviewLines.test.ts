import { expect, test } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { planPreviewLines } from './planPreviewLines';

const at = { micros: 0, isUtc: false };

test.each<[string, readonly string[], readonly number[]]>([
  ['short items get all they may need', ['one', 'two'], [3, 3]],
  ['a long item is cut', ['word '.repeat(50), 'two'], [3, 3]],
  ['the last one gets what is left', ['word '.repeat(50), 'word '.repeat(50), 'three'], [3, 2]],
  ['letters as wide as two count twice', ['漢'.repeat(11), '漢'.repeat(11), 'three'], [3, 3, 3]],
  ['there are never too many', ['1', '2', '3', '4', '5'], [3, 3, 3, 3]],
])('in a preview of five lines %s', (_, texts, lines) => {
  const limits = { items: 4, lines: 5, linesPerItem: 3 };
  const items = texts.map((content) => newCardMessage({ threadId: 'card', type: 'todo', content }, at));
  expect(planPreviewLines(items, limits, 20).map((line) => line.lines)).toEqual(lines);
});
