import { expect, test } from 'vitest';
import { type CardMessage, newCardMessage } from '#features/cards/core';
import { lastMessage, lastMessageText } from './lastMessage';

const message = (second: number, fields: Partial<CardMessage>) =>
  newCardMessage({ threadId: 'chat', ...fields }, { micros: second * 1_000_000, isUtc: false });

test('the newest message counts wherever it stands in the note, and blank ones do not', () => {
  const items = [message(2, { content: 'Newest' }), message(1, { content: 'Older' }), message(3, { content: ' ' })];
  expect(lastMessage(items)?.content).toBe('Newest');
  expect(lastMessage([])).toBeNull();
});

test.each([
  ['a photo taken in another language', { type: 'media', contentType: 'image', content: 'صورة' }, 'Image'],
  ['a sticker', { type: 'media', contentType: 'image', content: 'Sticker' }, 'Sticker'],
  ['a file', { type: 'media', contentType: 'file', content: 'Plan.pdf' }, 'Plan.pdf'],
  ['a text', { content: ' Hello ' }, 'Hello'],
] as const)('%s has a name that one can read', (_, fields, text) => {
  expect(lastMessageText(message(1, fields))).toBe(text);
});
