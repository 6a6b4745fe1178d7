import { beforeEach, expect, test, vi } from 'vitest';
import { addAttachments } from '#features/cards/attachments';
import { type CardsRepository, type CardThread, openTestCardStore } from '#features/cards/core';
import { type FileStore, memoryFolder, OpfsFileStore, SystemClock } from '#platform';
import { moveToNote } from './moveToNote';
import { NoteSettingsStore } from './NoteSettingsStore';
import type { StickyNoteServices } from './StickyNoteServices';
import { StickyNoteState } from './StickyNoteState';

let cards: CardsRepository;
let files: FileStore;
let thread: CardThread;
let note: StickyNoteState;

beforeEach(async () => {
  vi.stubGlobal('window', globalThis);
  const { changes, clock, preferences, ...opened } = await openTestCardStore();
  cards = opened.cards;
  files = await OpfsFileStore.open(memoryFolder());
  thread = await cards.createThread({ title: 'Shopping' });
  const services = { cards, changes, clock, noteSettings: new NoteSettingsStore(preferences) };
  note = new StickyNoteState(thread, services as unknown as StickyNoteServices); // The others are for the page.
  await note.load();
  note.insertItem(0, { type: 'todo', content: 'Bread' });
  await note.items.load();
});

const pick = (...names: string[]) =>
  addAttachments(
    { cards, files, clock: new SystemClock() },
    { threadId: thread.id },
    names.map((name) => new File([name], name)),
  );
const shown = () => note.items.messages().map(({ content }) => content);
const stored = async () => (await cards.loadMessages(thread.id)).map(({ content }) => content);

test('files that were picked together go and come back in one step', async () => {
  await pick('a.txt', 'b.txt');
  const whole = await cards.loadMessages(thread.id);
  note.undo();
  expect(shown()).toEqual(['Bread']);
  note.redo();
  expect(shown()).toEqual(['Bread', 'a.txt', 'b.txt']);
  await expect.poll(() => cards.loadMessages(thread.id)).toEqual(whole);
});

test('files that are taken back while they come in are there again with the next step', async () => {
  const whole = ['Bread', 'a.txt', 'b.txt', 'c.txt'];
  const picked = pick('a.txt', 'b.txt', 'c.txt');
  note.undo();
  note.redo();
  await note.deleteItem(note.items.messages().at(-1)?.id ?? '');
  expect(shown()).toEqual(whole.slice(0, 3));
  note.undo();
  expect(shown()).toEqual(whole);
  note.undo();
  await picked;
  expect([shown(), await stored()]).toEqual(Array(2).fill(['Bread']));

  note.redo();
  await expect.poll(stored).toEqual(whole);
  expect(shown()).toEqual(whole);
  for (const { attachment } of await cards.loadMessages(thread.id)) {
    if (attachment?.type === 'file') expect(files.has(attachment.blobHash ?? '')).toBe(true);
  }
});

test('a file can be moved while it is being taken in, also to another note', async () => {
  const isAdded = pick('a.txt');
  await note.moveItem(note.items.messages().at(-1)?.id ?? '', 0);
  await isAdded;
  expect([shown(), await stored()]).toEqual(Array(2).fill(['a.txt', 'Bread']));
  expect(note.saveError.value).toBeNull();

  void pick('b.txt');
  const other = await cards.createThread({ title: 'Other' });
  expect(await moveToNote(note, note.items.messages().at(-1) ?? null, other)).toBe(true);
  expect((await cards.loadMessages(other.id)).map(({ content }) => content)).toEqual(['b.txt']);
  await expect.poll(shown).toEqual(['a.txt', 'Bread']);
});

test('files that come in are shown once also where attachments are hidden', async () => {
  note.services.noteSettings.saveAttachmentEntryPosition('hidden');
  expect(note.view.isMediaUncovered.value).toBe(false);
  await pick('a.txt');
  expect(note.view.isMediaUncovered.value).toBe(true);
});
