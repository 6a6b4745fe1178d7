import { expect, test } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { Time } from '#platform';
import { ChatSelection } from './ChatSelection';

test('chosen messages keep the order of the conversation, also within one minute', () => {
  const at = (text: string) => Time.fromDate(new Date(text));
  const [a, b, c] = [
    newCardMessage({ threadId: 't', id: 'b' }, at('2025-03-04T10:00')),
    newCardMessage({ threadId: 't', id: 'a' }, at('2025-03-04T10:01')),
    newCardMessage({ threadId: 't', id: 'c' }, at('2025-03-04T10:01')),
  ] as const;
  const selection = new ChatSelection();
  selection.start(c);
  selection.toggle(b);
  selection.toggle(a);
  expect(selection.messages()).toEqual([a, b, c]);
});
