import { expect, test } from 'vitest';
import { isTypedLineBreak } from './isTypedLineBreak';

test.each([
  ['Enter at the end', 'Milk|', 'Milk\n|', true],
  ['Enter within a word', 'Mi|lk', 'Mi\n|lk', true],
  ['Enter beside another line break', 'a\n|\nb', 'a\n\n|\nb', true],
  ['a letter', 'Mil|', 'Milk|', false],
  ['a pasted list', '|', 'Milk\nBread\n|', false],
  ['Enter in place of a selection', 'Milk|', '\n|', false],
  ['a deleted letter behind a line break', 'a\nb|', 'a\n|', false],
])('%s', (_, before, after, isLineBreak) => {
  expect(isTypedLineBreak(before.replace('|', ''), after.replace('|', ''), after.indexOf('|'))).toBe(isLineBreak);
});
