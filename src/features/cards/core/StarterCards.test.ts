import { expect, test } from 'vitest';
import type { CardStore } from './CardStore';
import { openTestCardStore } from './openTestCardStore';

const guides = [
  { title: 'Guide', items: [{ content: 'Tap' }, { content: 'Swipe' }] },
  { title: 'Tips', items: [{ content: 'Drag' }] },
];

async function openNewPhone(minutesLater = 0) {
  const { store, clock } = await openTestCardStore();
  clock.advance(minutesLater * 60_000);
  store.createFilledThreads(guides, { areStarters: true });
  return { store };
}

const shown = (store: CardStore) =>
  store.loadThreads().map(({ id, title }) => [title, ...store.loadMessages(id).map(({ content }) => content)]);

test.each<[string, boolean, (store: CardStore, id: string) => void]>([
  ['nobody touched', false, () => {}],
  [
    'only moved aside',
    false,
    (store, id) => {
      const threadIds = store.loadThreads().map((card) => card.id);
      store.reorderThreads({ kind: 'sticky', threadIds: threadIds.toReversed(), stickyMasonryColumns: new Map() }, [
        store.createThread({ title: 'Mine' }).id,
        id,
      ]);
    },
  ],
  ['got a colour', true, (store, id) => store.changeThread(id, { colorValue: 9 })],
  ['got an avatar', true, (store, id) => store.changeThread(id, { chatSettings: { senderAvatarPath: '/me.png' } })],
  [
    'lost an entry',
    true,
    (store, id) => {
      const [item] = store.loadMessages(id);
      if (item) store.deleteMessage(id, item.id);
    },
  ],
])('on a phone that joins another, a first card that %s stays: %s', async (_, stays, act) => {
  const first = await openNewPhone();
  const { store } = await openNewPhone(1);
  expect(store.exchange.listPendingOperations()).toEqual([]);
  const id = store.loadThreads().find(({ title }) => title === 'Guide')?.id ?? '';
  act(store, id);
  store.exchange.applyIncomingOperations(first.store.exchange.buildBootstrapOperations());
  expect(store.loadThread(id) !== null).toBe(stays);
  expect(store.loadTrashedThreads()).toEqual([]);
  const sent = store.exchange.listPendingOperations();
  expect(sent.filter(({ action, payload }) => action === 'delete' && payload.id === id)).toEqual([]);
  first.store.exchange.applyIncomingOperations(sent);
  expect(shown(first.store)).toEqual(shown(store));
});

test('a first card in which something is being written stays', async () => {
  const first = await openNewPhone();
  const { store } = await openNewPhone(1);
  const [, tips] = store.loadThreads();
  store.keepDraft({ threadId: tips?.id ?? '', place: 'title', text: 'My ti' });
  store.exchange.applyIncomingOperations(first.store.exchange.buildBootstrapOperations());
  expect(store.loadThreads().map(({ title }) => title)).toEqual(['Tips', 'Guide', 'Tips']);
});
