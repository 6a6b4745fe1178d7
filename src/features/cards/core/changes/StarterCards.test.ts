import { expect, test } from 'vitest';
import type { CardStore } from '../store/CardStore';
import { newCardMessage } from '../store/newCardMessage';
import { openTestCardStore } from '../testing/openTestCardStore';

const noon = { micros: 1_709_636_400_000_000, isUtc: false };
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
  store.exchange.applyIncomingOperations(first.store.exchange.buildSnapshotOperations());
  expect(store.loadThread(id) !== null).toBe(stays);
  expect(store.loadTrashedThreads()).toEqual([]);
  const sent = store.exchange.listPendingOperations();
  expect(sent.filter(({ action, payload }) => action === 'delete' && payload.id === id)).toEqual([]);
  first.store.exchange.applyIncomingOperations(sent);
  expect(shown(first.store)).toEqual(shown(store));
});

test.each<[string, (store: CardStore, id: string) => void]>([
  ['something is being written', (store, threadId) => store.keepDraft({ threadId, place: 'title', text: 'My ti' })],
  ['a film is coming', (store, threadId) => store.beginArriving([newCardMessage({ threadId }, noon)])],
])('a first card into which %s stays', async (_, begin) => {
  const first = await openNewPhone();
  const { store } = await openNewPhone(1);
  const [, tips] = store.loadThreads();
  begin(store, tips?.id ?? '');
  store.exchange.applyIncomingOperations(first.store.exchange.buildSnapshotOperations());
  expect(store.loadThreads().map(({ title }) => title)).toEqual(['Tips', 'Guide', 'Tips']);
});

test.each<[string, boolean, (store: CardStore, id: string) => void]>([
  ['nothing stands', false, () => {}],
  ['an entry stands', true, (store, threadId) => store.addMessage(newCardMessage({ threadId, content: 'Tea' }, noon))],
  [
    'a picture was chosen',
    true,
    (store, id) => store.changeThread(id, { chatSettings: { stickyBackgroundIllustrationKey: 'lemon' } }),
  ],
  ['a reminder was set', true, (store, id) => store.changeThread(id, { reminderAt: noon })],
  [
    'something is typed as the app ends',
    true,
    (store, id) => store.keepDraft({ threadId: id, place: 'title', text: 'T' }),
  ],
])('others hear of a new card in which %s: %s', async (_, isTold, act) => {
  const [phone, other] = [await openTestCardStore(), await openTestCardStore()];
  const { id } = phone.store.createThread({});
  other.clock.advance(1000);
  other.store.createThread({ title: 'Trip' });
  phone.store.exchange.applyIncomingOperations(other.store.exchange.listPendingOperations());
  act(phone.store, id);
  const { store } = isTold ? await openTestCardStore({ sql: phone.sql }) : phone;
  other.store.exchange.applyIncomingOperations(store.exchange.listPendingOperations());
  expect(other.store.loadThread(id)).toEqual(isTold ? store.loadThread(id) : null);
  expect(store.loadThread(id)).not.toBeNull();
  if (isTold) return;
  store.discardUntouchedThread(id, '');
  expect(store.exchange.listPendingOperations()).toEqual([]);
});
