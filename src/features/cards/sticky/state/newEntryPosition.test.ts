import { expect, test } from 'vitest';
import { type CardMessage, newCardMessage, prioritiesFromHighest } from '#features/cards/core';
import { newEntryPosition } from './newEntryPosition';

/** Items in short: h, m, l, n are open todos by priority, x a completed one, i an idea, p a picture; `2` is group two. */
function note(items: string): CardMessage[] {
  return items.split(' ').map((item, index) => {
    // Taking the string apart gives kind and group: "n2" is n in group '2', while "x" has no
    // second letter and gets null.
    const [kind = '', groupId = null] = item;
    // A letter that begins no priority name, such as x, falls back to 'none'.
    const priority = prioritiesFromHighest.find((name) => name[0] === kind) ?? 'none';
    const type = kind === 'i' ? 'idea' : kind === 'p' ? 'media' : 'todo';
    const now = { micros: index, isUtc: false };
    return newCardMessage({ threadId: 'a', type, priority, isCompleted: kind === 'x', groupId }, now);
  });
}

test.each([
  ['a plain todo after the last open one', 'p n x n i x', 'none', 4],
  ['a todo before the ideas when none is open', 'x i', 'none', 0],
  ['medium before low', 'h h l', 'medium', 2],
  ['medium after medium', 'h m l m l', 'medium', 4],
  ['the lowest after all others', 'h p m i', 'none', 3],
  ['high before the first lower one of its group', 'm n2', 'high', 1],
] as const)('puts %s', (_, items, priority, position) => {
  const hasGroups = items.includes('2');
  // Notes without a 2 count as one group, so every message passes.
  const isInGroup = (message: CardMessage) => !hasGroups || message.groupId === '2';
  expect(newEntryPosition(note(items), { type: 'todo', priority }, isInGroup)).toBe(position);
});
