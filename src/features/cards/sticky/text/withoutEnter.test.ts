import { expect, test } from 'vitest';
import { withoutEnter } from './withoutEnter';

test.each([
  ['Enter at the end', 'Milk|', 'Milk\n|', 'Milk'],
  ['Enter within a word', 'Mi|lk', 'Mi\n|lk', 'Milk'],
  ['Enter beside another line break', 'a\n|\nb', 'a\n\n|\nb', 'a\n\nb'],
  ['a letter', 'Mil|', 'Milk|', null],
  ['a pasted list', '|', 'Milk\nBread\n|', null],
  ['Enter in place of a selection', 'Milk|', '\n|', null],
  ['a deleted letter behind a line break', 'a\nb|', 'a\n|', null],
  ['Enter with a corrected word', '~Mlik|', 'Milk\n|', 'Milk'],
  ['a word in composition that is deleted behind a line break', '~a\nb|', 'a\n|', null],
])('%s', (_, before, after, text) => {
  const isComposing = before.startsWith('~');
  expect(withoutEnter(before.replace(/[~|]/g, ''), after.replace('|', ''), after.indexOf('|'), isComposing)).toBe(text);
});
