import { expect, test } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { placeAt } from './sortIndexes';

const now = 1_000_000;

test.each([
  ['between two others', [10, 20, 30], 1, 0],
  ['at the end', [10, 20], 2, 0],
  ['before all others', [10, 20], 0, 0],
  ['into an empty note', [], 0, 0],
  ['where only the neighbours stand close', [10, 20, 21, 40], 2, 2],
  ['near the start of a row without gaps', Array.from({ length: 500 }, (_, index) => index), 3, 6],
  ['in the middle of one', Array.from({ length: 9 }, (_, index) => index), 4, 8],
])('an item placed %s leaves the order, and most numbers, as they are', (_, sortIndexes, position, changes) => {
  const others = sortIndexes.map((sortIndex) => {
    return newCardMessage({ id: `${sortIndex}`, threadId: 'card', sortIndex }, { micros: 0, isUtc: false });
  });
  const { sortIndex, renumbered } = placeAt(position, others, now);
  const numbers = others.map(({ id, sortIndex }) => {
    return renumbered.find((change) => change.id === id)?.after.sortIndex ?? sortIndex;
  });
  const all = numbers.toSpliced(position, 0, sortIndex);
  expect(all).toEqual([...new Set(all)].toSorted((a, b) => a - b));
  expect(renumbered.length).toBeLessThanOrEqual(changes);
});
