import { expect, test } from 'vitest';
import { type CardMessage, newCardMessage } from '#features/cards/core';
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
