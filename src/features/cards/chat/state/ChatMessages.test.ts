import { beforeEach, expect, test } from 'vitest';
import { type CardsRepository, type CardThread, newCardMessage, openTestCardStore } from '#features/cards/core';
import { ChatMessages } from './ChatMessages';

let cards: CardsRepository;
let thread: CardThread;
let hidesCompleted: boolean;
let messages: ChatMessages;

const count = 300;
const all = Array.from({ length: count }, (_, index) => `Message ${index + 1}`);

/** The newest hundred are completed todos. */
beforeEach(async () => {
  const { store, clock, ...opened } = await openTestCardStore();
  cards = opened.cards;
  thread = store.createThread({ title: 'Trip' });
  const added = all.map((content, index) => {
    clock.advance(60_000);
    const isCompleted = index >= 200;
    return newCardMessage(
      { threadId: thread.id, id: `m${index + 1}`, type: 'todo', content, isCompleted },
      clock.now(),
    );
  });
  store.editMessages(thread.id, { added });
  hidesCompleted = false;
  messages = new ChatMessages(thread.id, cards, () => hidesCompleted);
});

const shown = () => messages.shown.value.map((item) => item.message.value.content);
const changeOf = (...ids: string[]) => {
  return { threads: new Map([[thread.id, new Set(ids)]]), hasTemplates: false, hasOverviewOrders: false };
};

test.each([
  ['all messages', false, all],
  ['the messages that are not hidden', true, all.slice(0, 200)],
])('scrolling up reaches the first of %s, each once and in order', async (_, hides, expected) => {
  hidesCompleted = hides;
  await messages.open();
  expect(shown().at(-1)).toBe(expected.at(-1));
  while (messages.hasOlder.value) await messages.loadOlder();
  expect(shown()).toEqual(expected);
});

test('a message far back opens among its neighbours, and both ways lead on from there', async () => {
  expect(await messages.open('m40')).toBe(true);
  expect(shown()).toContain('Message 40');
  expect([messages.hasOlder.value, messages.hasNewer.value]).toEqual([true, true]);
  while (messages.hasOlder.value) await messages.loadOlder();
  while (messages.hasNewer.value) await messages.loadNewer();
  expect(shown()).toEqual(all);
  expect(await messages.open('gone')).toBe(false);
  expect(shown()).toEqual(all);
});

test('what changes elsewhere shows in its place, and what lies outside the stretch waits there', async () => {
  await messages.open('m100');
  const [first, last] = [shown()[0], shown().at(-1)];
  await cards.changeMessage(thread.id, 'm101', { content: 'Changed' });
  await cards.deleteMessage(thread.id, 'm99');
  await cards.changeMessage(thread.id, 'm300', { content: 'Newest' });
  await messages.follow(changeOf('m101', 'm99', 'm300'));
  const place = shown().indexOf('Changed');
  expect(shown().slice(place - 2, place + 2)).toEqual(['Message 98', 'Message 100', 'Changed', 'Message 102']);
  expect([shown()[0], shown().at(-1)]).toEqual([first, last]);
});

test('a change made while an older one is being read stays', async () => {
  await messages.open();
  const isFollowed = messages.follow(changeOf('m300'));
  messages.patch('m300', { content: 'Typed now' });
  await cards.changeMessage(thread.id, 'm300', { content: 'Typed now' });
  await isFollowed;
  expect(shown().at(-1)).toBe('Typed now');
});

test('when all messages on the page are deleted, those before them come', async () => {
  await messages.open();
  const ids = messages.shown.value.map(({ id }) => id);
  await cards.editMessages(thread.id, { deletedIds: ids });
  await messages.follow(changeOf(...ids));
  await messages.loadOlder();
  expect(shown().at(-1)).toBe(`Message ${count - ids.length}`);
});
