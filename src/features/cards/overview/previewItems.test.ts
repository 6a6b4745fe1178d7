import { expect, test } from 'vitest';
import { type CardMessage, newCardMessage } from '#features/cards/core';
import { planPreviewLines } from './planPreviewLines';
import { previewItems } from './previewItems';

const at = (second: number) => ({ micros: second * 1_000_000, isUtc: false });
const item = (content: string, fields: Partial<CardMessage> = {}) => {
  return newCardMessage({ threadId: 'card', type: 'todo', content, ...fields }, at(0));
};
const done = (content: string, second: number) => item(content, { isCompleted: true, completedAt: at(second) });

test.each<[string, readonly CardMessage[], string]>([
  [
    'what is to do by priority, then ideas',
    [
      item('i', { type: 'idea' }),
      item('a'),
      done('x', 1),
      item('b', { priority: 'low' }),
      item('c', { priority: 'high' }),
    ],
    'cbai',
  ],
  ['what was done last, when nothing is left', [done('a', 1), done('b', 4), done('c', 2), done('d', 3)], 'bdc'],
  ['no blank texts and no media', [item('  '), item('m', { type: 'media' })], ''],
])('a note shows %s', (_, items, expected) => {
  expect(
    previewItems(items)
      .map(({ content }) => content)
      .join(''),
  ).toBe(expected);
});

test.each<[string, readonly string[], readonly number[]]>([
  ['short items get all they may need', ['one', 'two'], [3, 3]],
  ['a long item is cut', ['word '.repeat(50), 'two'], [3, 3]],
  ['the last one gets what is left', ['word '.repeat(50), 'word '.repeat(50), 'three'], [3, 2]],
  ['letters as wide as two count twice', ['漢'.repeat(11), '漢'.repeat(11), 'three'], [3, 3, 3]],
  ['there are never too many', ['1', '2', '3', '4', '5'], [3, 3, 3, 3]],
])('in a preview of five lines %s', (_, texts, lines) => {
  const limits = { items: 4, lines: 5, linesPerItem: 3 };
  const items = texts.map((text) => item(text));
  expect(planPreviewLines(items, limits, 20).map((line) => line.lines)).toEqual(lines);
});
