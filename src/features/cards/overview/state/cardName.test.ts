import { expect, test } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { cardName } from './cardName';

const both = { title: ' ', hideFromStickyView: false, hideFromChatView: false };
const milk = newCardMessage({ threadId: 'c', content: 'Milk\nand tea' }, { micros: 0, isUtc: false });

test.each([
  ['Untitled note · Milk', both, [milk], undefined],
  ['Untitled chat · Milk', both, [milk], true],
  ['Untitled chat', { ...both, hideFromStickyView: true }, [], undefined],
  ['Trip', { ...both, title: 'Trip' }, [milk], true],
])('a card is called "%s"', (name, card, items, isChat) => {
  expect(cardName(card, items, isChat)).toBe(name);
});
