import { expect, test } from 'vitest';
import { previewItems } from '#features/cards/appearance';
import { type CardMessage, newCardMessage, openTestCardStore, saveOverviewMode } from '#features/cards/core';
import { lastMessage } from './lastMessage';

const long = Array.from({ length: 40 }, (_, index) => index);
const priorities = ['none', 'low', 'high', 'medium'] as const;

// A long card comes in two steps; its tile must not change at the second.
test.each<[string, (index: number) => Partial<CardMessage>]>([
  ['todos of all priorities', (index) => ({ type: 'todo', priority: priorities[index % 4] ?? 'none' })],
  ['done todos before ideas', (index) => ({ type: index < 30 ? 'todo' : 'idea', isCompleted: index < 30 })],
  ['done todos alone', (index) => ({ type: 'todo', isCompleted: true, ...(index % 3 ? {} : { priority: 'high' }) })],
  ['photos before two ideas', (index) => ({ type: index < 38 ? 'media' : 'idea' })],
  ['empty todos before others', (index) => ({ type: 'todo', content: index < 30 ? ' \n' : `Item ${index}` })],
])('the tile of a long card shows the same at first and with all its items: %s', async (_, itemOf) => {
  const { store, clock, preferences } = await openTestCardStore();
  const { id: threadId } = store.createThread({});
  const added = long.map((index) => {
    clock.advance(1000);
    const item = newCardMessage({ threadId, content: `Item ${index}`, ...itemOf(index) }, clock.now());
    return item.isCompleted
      ? { ...item, completedAt: { ...clock.now(), micros: clock.now().micros - (index % 7) * 1e9 } }
      : item;
  });
  store.editMessages(threadId, { added });
  const all = store.loadMessages(threadId);

  const [note] = store.loadFirstCards(1);
  const shown = (items: readonly CardMessage[]) =>
    previewItems(items)
      .slice(0, 6)
      .map((item) => item.content);
  expect(shown(note?.messages ?? [])).toEqual(shown(all));
  expect(note?.counts).toEqual({ items: 40, attachments: all.filter(({ type }) => type === 'media').length });
  saveOverviewMode(preferences, true);
  const [chat] = store.loadFirstCards(1);
  expect(lastMessage(chat?.messages ?? [])).toEqual(lastMessage(all));
});
