import { beforeEach, expect, test, vi } from 'vitest';
import { newCardMessage, openTestCardStore, sharedKeys } from '#features/cards/core';
import { ThreadChatPageState } from './ThreadChatPageState';
import type { ThreadChatServices } from './ThreadChatServices';

type Phone = Awaited<ReturnType<typeof openTestCardStore>>;

let ann: Phone;
let ben: Phone;
let threadId: string;
let chat: ThreadChatPageState;
const thoughts = Array.from({ length: 60 }, (_, index) => `Thought ${index + 1}`); // More than a page opens with.

async function send(from: Phone, to: Phone): Promise<void> {
  const changes = from.store.exchange.listPendingOperations();
  from.store.exchange.deletePendingOperations(changes.map(({ opId }) => opId));
  to.store.exchange.applyIncomingOperations(changes);
  to.store.exchange.endIncoming();
  await new Promise(setImmediate); // The open conversation takes it in.
}

async function openChat(): Promise<ThreadChatPageState> {
  const thread = ben.store.loadThread(threadId);
  if (!thread) throw new Error('The conversation is not here');
  const state = new ThreadChatPageState(thread, ben as unknown as ThreadChatServices); // The others are for the page.
  await state.load();
  return state;
}

/** The messages of the conversation, unless it is deleted or in the trash. */
function messagesOn({ store }: Phone): readonly string[] | null {
  const thread = store.loadThread(threadId);
  return thread && !thread.deletedAt ? store.loadMessages(threadId).map(({ content }) => content) : null;
}

beforeEach(async () => {
  [ann, ben] = [await openTestCardStore(), await openTestCardStore()];
  for (const { preferences } of [ann, ben]) preferences.setBoolean(sharedKeys.syncEnabled, true);
  threadId = ann.store.createThread({ title: 'Trip' }).id;
  for (const content of thoughts) {
    ann.clock.advance(1);
    ann.store.sendMessage(newCardMessage({ threadId, content }, ann.clock.now()));
  }
  await send(ann, ben);
  chat = await openChat();
  chat.composer.type('Call');
  await chat.composer.flush();
});

const trash = () => ann.store.trashThreads([threadId]);
const deleteForEver = () => void ann.store.deleteThreadsForEver([threadId]);
const onPage = () => thoughts.slice(-chat.messages.shown.peek().length);

test.each<[string, readonly (() => void)[], () => readonly string[]]>([
  ['put in the trash', [trash], () => thoughts],
  ['put in the trash and then deleted for ever', [trash, deleteForEver], () => thoughts],
  ['deleted for ever at once', [deleteForEver], onPage],
])('a conversation that was %s comes back with the next letter, and with Send', async (_, acts, expected) => {
  for (const write of [() => chat.composer.type('Call Ana'), () => chat.sendText()]) {
    for (const act of acts) {
      ann.clock.advance(1000);
      act();
      await send(ann, ben);
    }
    await expect.poll(() => chat.card.isGone.value).toBe(true);
    const kept = expected();
    expect(messagesOn(ben)).toBeNull(); // Nobody writes yet.

    ben.clock.advance(5000);
    await write();
    await chat.composer.flush();
    await send(ben, ann);
    const sent = chat.composer.hasText.peek() ? [] : ['Call Ana'];
    for (const phone of [ann, ben]) expect(messagesOn(phone)).toEqual([...kept, ...sent]);
    await expect.poll(() => chat.card.isGone.value).toBe(false);
    expect((await openChat()).composer.text.value).toBe(sent.length > 0 ? '' : 'Call Ana');
    expect(chat.error.value).toBeNull();
  }
});

test('a message that is sent just when its conversation is put in the trash keeps that', async () => {
  ann.clock.advance(1000);
  trash();
  const isHeard = send(ann, ben); // The page has not read it yet.
  ben.clock.advance(5000);
  await Promise.all([isHeard, chat.sendText()]);
  await send(ben, ann);
  for (const phone of [ann, ben]) expect(messagesOn(phone)).toEqual([...thoughts, 'Call']);
  expect(chat.card.isGone.value).toBe(false);
});

test('a conversation that somebody else deletes while its new name is typed keeps that', async () => {
  for (const act of [trash, deleteForEver]) {
    ann.clock.advance(1000);
    act();
    await send(ann, ben);
    await expect.poll(() => chat.card.isGone.value).toBe(true);
    ben.clock.advance(5000);
    await chat.card.rename(`Trip to Rome ${act.name}`, chat.thread.peek().title);
    await send(ben, ann);
    expect(ann.store.loadThread(threadId)).toMatchObject({ title: `Trip to Rome ${act.name}`, deletedAt: null });
    expect(chat.error.value).toBeNull();
  }
});

test('a half-written message goes to the trash with its conversation, and comes back with it', async () => {
  trash();
  await send(ann, ben);
  chat.close();
  expect(messagesOn(ben)).toBeNull();
  ben.store.changeThread(threadId, { deletedAt: null });
  expect((await openChat()).composer.text.value).toBe('Call');
});

test('a conversation that cannot be brought back is tried again with the next letter', async () => {
  deleteForEver();
  await send(ann, ben);
  vi.spyOn(ben.cards, 'bringBack').mockRejectedValueOnce(new Error('The disk is full'));
  chat.composer.type('Call A');
  await expect.poll(() => chat.error.value).toMatchObject({ message: 'The disk is full' });
  chat.composer.type('Call Ana');
  await expect.poll(() => messagesOn(ben)).toEqual(onPage());
});
