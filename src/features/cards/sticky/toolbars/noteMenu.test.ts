import { expect, test, vi } from 'vitest';
import { type CardThreadPatch, openTestCardStore } from '#features/cards/core';
import type { OpenPage } from '#ui_kit';
import { NoteSettingsStore } from '../state/NoteSettingsStore';
import type { StickyNoteServices } from '../state/StickyNoteServices';
import { StickyNoteState } from '../state/StickyNoteState';
import { showNoteMoreMenu } from './noteMenu';

test.each<[string, CardThreadPatch]>([
  ['pin', { isPinned: true }],
  ['archive', { isArchived: true }],
])('the menu does what it says, also when another phone has done it meanwhile: %s', async (action, done) => {
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('Element', class {});
  const { store, preferences, ...services } = await openTestCardStore();
  const thread = store.createThread({ title: 'Trip' });
  const push = async () => {
    store.changeThread(thread.id, done);
    await expect.poll(() => note.thread.peek()).toMatchObject(done);
    return action;
  };
  const noteSettings = new NoteSettingsStore(preferences);
  const all = { ...services, noteSettings, navigator: { push } } as unknown as StickyNoteServices;
  const note = new StickyNoteState(thread, all);
  await note.load();
  await showNoteMoreMenu(note, { close: () => {} } as OpenPage<unknown>, {} as Element);
  expect(store.loadThread(thread.id)).toMatchObject(done);
});
