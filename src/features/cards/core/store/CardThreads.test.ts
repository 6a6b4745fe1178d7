import { expect, test } from 'vitest';
import { loadOverviewOrder, saveOverviewOrder } from '../preferences/overviewOrders';
import { saveOverviewMode } from '../preferences/overviewViews';
import { CardAttachment } from '../records/CardAttachment';
import { saveStickyBackgroundImageLibrary } from '../records/stickyBackgroundImageLibrary';
import { openTestCardStore } from '../testing/openTestCardStore';
import type { TestCardStore } from '../testing/TestCardStore';
import { newCardMessage } from './newCardMessage';

const dayMillis = 24 * 60 * 60 * 1000;
const hash = (digit: string) => digit.repeat(64);
const food = { id: 'food', name: 'Food', sortIndex: 0, colorIndex: 0 };
const titles = (store: TestCardStore) => store.loadThreads().map((card) => card.title);

test('pinned cards come first in every list and find their column anew', async () => {
  const { store, preferences } = await openTestCardStore();
  const [a = '', b = '', c = ''] = ['a', 'b', 'c'].map((title) => store.createThread({ title }).id);
  const stickyMasonryColumns = new Map([a, b, c].map((id) => [id, 1]));
  saveOverviewOrder(preferences, { kind: 'sticky', threadIds: [a, b, c], stickyMasonryColumns });

  store.pinThreads([b, a], true);
  expect(titles(store)).toEqual(['b', 'a', 'c']);
  expect(loadOverviewOrder(preferences, 'chats').threadIds).toEqual([b, a, c]);
  expect(loadOverviewOrder(preferences, 'sticky')).toMatchObject({
    threadIds: [b, a, c],
    stickyMasonryColumns: new Map([[c, 1]]),
  });
});

test('moving or pinning cards leaves all others where each list shows them', async () => {
  const { store, preferences } = await openTestCardStore();
  const ids = ['a', 'b', 'c', 'd'].map((title) => store.createThread({ title }).id);
  const [a = '', b = '', c = '', d = ''] = ids;
  const orderOf = (kind: 'sticky' | 'chats') => loadOverviewOrder(preferences, kind).threadIds;
  store.pinThreads([b], true);
  store.pinThreads([b], false);
  expect(orderOf('sticky')).toEqual([b, d, c, a]);
  store.reorderThreads({ kind: 'chats', threadIds: ids, stickyMasonryColumns: new Map() }, ids);
  expect([orderOf('chats'), orderOf('sticky')]).toEqual([ids, [b, d, c, a]]);
});

test('the first cards come in the order of their list, without those that it does not show', async () => {
  const { store, preferences } = await openTestCardStore();
  const [a = '', b = '', c = ''] = ['a', 'b', 'c'].map((title) => store.createThread({ title }).id);
  saveOverviewMode(preferences, true);
  saveOverviewOrder(preferences, { kind: 'chats', threadIds: [a, c, b], stickyMasonryColumns: new Map() });
  store.createThread({ title: 'new' });
  store.createThread({ title: 'pinned', isPinned: true });
  store.createThread({ title: 'archived', isArchived: true });
  store.createThread({ title: 'only a note', hideFromChatView: true });
  store.trashThreads([c]);
  const first = (count: number) => store.loadFirstCards(count).map((card) => card.thread.title);
  expect([first(3), first(9)]).toEqual([
    ['pinned', 'new', 'a'],
    ['pinned', 'new', 'a', 'b'],
  ]);
});

test('cards that only moved aside do not win over what another device changed before', async () => {
  const { store, sql, clock } = await openTestCardStore();
  const [a = '', b = '', c = '', d = ''] = ['a', 'b', 'c', 'd'].map((title) => store.createThread({ title }).id);
  expect(titles(store)).toEqual(['d', 'c', 'b', 'a']);
  sql.exec('DELETE FROM cards_sync_outbox');
  const editElsewhere = clock.now().micros + 1_000_000;
  clock.advance(60_000);

  store.reorderThreads({ kind: 'chats', threadIds: [d, a, c, b], stickyMasonryColumns: new Map() }, [d, a, c, b]);
  expect(titles(store)).toEqual(['d', 'a', 'c', 'b']);
  const waiting = sql.all("SELECT entity_id, updated_at_micros FROM cards_sync_outbox WHERE entity_type = 'thread'");
  expect(waiting.map((row) => row.entity_id).sort()).toEqual([a, b, c]);
  expect(Math.max(...waiting.map((row) => Number(row.updated_at_micros)))).toBeLessThan(editElsewhere);
});

test('restored cards come to the front of every list, one brought back by undoing keeps its place', async () => {
  const { store, preferences } = await openTestCardStore();
  const [a = '', b = '', c = ''] = ['a', 'b', 'c'].map((title) => store.createThread({ title }).id);
  saveOverviewOrder(preferences, { kind: 'sticky', threadIds: [c, b, a], stickyMasonryColumns: new Map([[a, 1]]) });
  const first = () => store.loadFirstCards(9).map((card) => card.thread.title);
  store.createThread({ title: 'new' });
  store.changeThread(b, { isArchived: true });
  store.changeThread(b, { isArchived: false });
  expect(first()).toEqual(['new', 'c', 'b', 'a']);
  store.trashThreads([a]);
  store.restoreThreads([a]);
  store.changeThread(b, { isArchived: true });
  store.restoreThreads([b], 'archive');
  expect(first()).toEqual(['b', 'a', 'new', 'c']);
});

test('the trash is emptied after 30 days, with the files that nothing else names', async () => {
  const { store, clock, preferences } = await openTestCardStore();
  const withFile = (title: string, ...hashes: string[]) => {
    const { id: threadId } = store.createThread({ title });
    for (const blobHash of hashes) {
      const attachment = CardAttachment.fromJson({ type: 'image', blobHash, thumbnailHash: hash('f') });
      store.addMessage(newCardMessage({ threadId, attachment }, clock.now()));
    }
    return threadId;
  };
  const old = withFile('old', hash('a'), hash('b'), hash('c'));
  const recent = withFile('recent', hash('d'));
  withFile('live', hash('b'));
  saveStickyBackgroundImageLibrary(preferences, [`cards/blobs/sha256/cc/cc/${hash('c')}`]);

  store.trashThreads([old]);
  clock.advance(dayMillis);
  store.trashThreads([recent]);
  for (let day = 1; day < 30; day++) {
    expect(store.purgeExpiredTrash()).toEqual([]);
    clock.advance(dayMillis);
  }
  expect(store.purgeExpiredTrash()).toEqual([]);
  clock.advance(2000);
  expect(store.purgeExpiredTrash()).toEqual([hash('a')]);
  expect(titles(store).sort()).toEqual(['live', 'recent']);

  store.restoreThreads([recent]);
  clock.advance(dayMillis);
  expect(store.purgeExpiredTrash()).toEqual([]);
  expect(store.deleteThreadsForEver([recent])).toEqual([hash('d')]);
});

test('of cards that are deleted for ever, one that was restored meanwhile stays with what was written in it', async () => {
  const { store } = await openTestCardStore();
  const ids = ['gone', 'restored'].map((title) => store.createThread({ title }).id);
  const [, restored = ''] = ids;
  store.trashThreads(ids);
  store.restoreThreads([restored]);
  store.addMessage(item(restored, { content: 'New words', attachment: picture }));
  expect(store.deleteTrashedThreads(ids)).toEqual([]);
  expect(titles(store)).toEqual(['restored']);
  expect(store.loadMessages(restored).map(({ content }) => content)).toEqual(['New words']);
});

test.each<[string, boolean, (store: TestCardStore, id: string) => void]>([
  ['with nothing but a blank item', true, (store, id) => store.addMessage(item(id, { content: ' ' }))],
  ['with a text', false, (store, id) => store.addMessage(item(id, { content: 'Milk' }))],
  ['with a picture', false, (store, id) => store.addMessage(item(id, { attachment: picture }))],
  [
    'with a text still being typed',
    false,
    (store, id) => store.keepDraft({ threadId: id, place: 'chatInput', text: 'M' }),
  ],
  ['with a message not yet sent', false, (store, id) => store.changeThread(id, { chatSettings: { draftInput: 'M' } })],
  ['with a title', false, (store, id) => store.changeThread(id, { title: 'Trip' })],
  ['with a group', false, (store, id) => store.changeThread(id, { chatSettings: { todoGroups: [food] } })],
  ['with an icon', false, (store, id) => store.changeThread(id, { chatSettings: { leadingIconKey: 'home' } })],
  [
    'with a background picture',
    false,
    (store, id) => store.changeThread(id, { chatSettings: { stickyBackgroundIllustrationKey: 'lemon' } }),
  ],
  ['that is pinned', false, (store, id) => store.pinThreads([id], true)],
])('a new card %s is discarded: %s', async (_, isDiscarded, act) => {
  const left = await openTestCardStore();
  const { id } = left.store.createThread({});
  act(left.store, id);
  expect(left.store.discardUntouchedThread(id, '')).toBe(isDiscarded);
  expect(left.store.loadThread(id) === null).toBe(isDiscarded);

  const ended = await openTestCardStore(); // On the card's page.
  const { id: endedId } = ended.store.createThread({});
  act(ended.store, endedId);
  const { store } = await openTestCardStore({ sql: ended.sql });
  expect(store.loadThread(endedId) === null).toBe(isDiscarded);
});

test('a card that was emptied later stays after a restart', async () => {
  const { store, sql } = await openTestCardStore();
  const { id } = store.createThread({});
  store.changeThread(id, { title: 'Trip' });
  store.discardUntouchedThread(id, '');
  store.changeThread(id, { title: '' });
  const restarted = await openTestCardStore({ sql });
  expect(restarted.store.loadThread(id)).not.toBeNull();
});

test.each<[string, boolean, (store: TestCardStore, id: string) => void]>([
  ['holds a note', true, (store, id) => store.addMessage(item(id, { content: 'Milk' }))],
  ['was made in another language', true, (store, id) => store.changeThread(id, { title: 'Kurzer Chat' })],
  ['got its own name', false, (store, id) => store.changeThread(id, { title: 'Trip' })],
  ['was archived', false, (store, id) => store.changeThread(id, { isArchived: true })],
  ['is in the trash', false, (store, id) => store.trashThreads([id])],
  ['was deleted for ever', false, (store, id) => void store.deleteThreadsForEver([id])],
])('a card for quick notes that %s is used again: %s', async (_, isUsedAgain, act) => {
  const { store } = await openTestCardStore();
  const open = () => store.getOrCreateScratchCard('Temporary chat', ['Temporary chat', 'Kurzer Chat']).id;
  const first = open();
  act(store, first);
  expect(open() === first).toBe(isUsedAgain);
  expect(open()).toBe(open());
});

test('the scratch card is called what it is opened as, until the user names it', async () => {
  const { store } = await openTestCardStore();
  const open = (title: string) => store.getOrCreateScratchCard(title, ['Temporary chat', 'Temporary note']);
  const { id } = open('Temporary chat');
  expect(open('Temporary note')).toMatchObject({ id, title: 'Temporary note' });
  expect(store.loadThread(id)?.title).toBe('Temporary note');
  store.changeThread(id, { title: 'Mine' });
  expect(open('Temporary note').id).not.toBe(id);
  expect(store.loadThread(id)?.title).toBe('Mine');
});

test('cards made with their items keep the order of both', async () => {
  const { store } = await openTestCardStore();
  const items = [{ content: '1' }, { content: '2', type: 'todo' }, { content: '3' }] as const;
  store.createFilledThreads([
    { title: 'a', items },
    { title: 'b', items: [] },
  ]);
  expect(titles(store)).toEqual(['a', 'b']);
  const [first] = store.loadThreads();
  expect(store.loadMessages(first?.id ?? '').map((message) => message.content)).toEqual(['1', '2', '3']);
  expect(first?.preview).toBe('3');
});

const picture = CardAttachment.fromJson({ type: 'image', blobHash: hash('a') });
const item = (threadId: string, fields: object) =>
  newCardMessage({ threadId, ...fields }, { micros: 1_000_000, isUtc: false });

test('a date that was ahead for a moment shows on no later note, here or elsewhere', async () => {
  const { store, clock } = await openTestCardStore();
  clock.advance(365 * dayMillis);
  store.addMessage(item(store.createThread({ title: 'ahead' }).id, { content: 'Milk' }));
  clock.advance(-365 * dayMillis);
  const { id } = store.createThread({ title: 'later' });
  store.addMessage(item(id, { id: 'm', content: 'Bread' }));
  clock.advance(60_000);
  store.changeMessage(id, 'm', { content: 'Eggs' });
  const now = clock.now();
  expect(store.loadThread(id)?.updatedAt).toEqual(now);

  const { exchange } = store;
  for (const operations of [exchange.listPendingOperations(), exchange.buildSnapshotOperations()]) {
    const other = await openTestCardStore();
    other.store.exchange.applyIncomingOperations(operations);
    expect(other.store.loadThread(id)?.updatedAt).toEqual(now);
  }
});

test('a new note stands on top also when the clock was set back', async () => {
  const { store, clock } = await openTestCardStore();
  store.createThread({ title: 'before' });
  clock.advance(-365 * dayMillis);
  store.createThread({ title: 'after' });
  store.createThread({ title: 'last' });
  expect(titles(store)).toEqual(['last', 'after', 'before']);
});
