import { expect, test } from 'vitest';
import { openTestCardStore } from '#features/cards/core';
import { NoteSettingsStore } from '../state/NoteSettingsStore';
import type { StickyNoteServices } from '../state/StickyNoteServices';
import { StickyNoteState } from '../state/StickyNoteState';
import { saveNoteAsTemplate } from './saveNoteAsTemplate';

async function openNote() {
  const { cards, changes, clock, preferences } = await openTestCardStore();
  const thread = await cards.createThread({ title: 'Trip' });
  const services = { cards, changes, clock, noteSettings: new NoteSettingsStore(preferences) };
  const note = new StickyNoteState(thread, services as unknown as StickyNoteServices); // The others are for the page.
  await note.load();
  return { note, cards };
}

test('an urgent todo that became an idea is not urgent in a template', async () => {
  const { note, cards } = await openNote();
  for (const content of ['Passport', 'Go by train']) note.insertItem(2, { type: 'todo', priority: 'high', content });
  note.entries.toggleKind(note.items.messages().find(({ content }) => content === 'Go by train')?.id ?? '');
  await saveNoteAsTemplate(note, 'Trip');
  expect(await cards.loadTemplates()).toMatchObject([
    { items: ['Passport', 'Go by train'], itemPriorities: ['high', 'none'] },
  ]);
});

test('photos, recordings and files do not become todos of a template', async () => {
  const { note, cards } = await openNote();
  note.insertItem(0, { type: 'media', contentType: 'image', content: 'Image' });
  note.insertItem(1, { type: 'media', contentType: 'voice', content: 'Voice' });
  note.insertItem(2, { type: 'media', contentType: 'file', content: 'Plan.pdf' });
  expect(await saveNoteAsTemplate(note, 'Trip')).toBe(false);
  note.insertItem(3, { type: 'todo', content: 'Image' }); // This one the user wrote.
  expect(await saveNoteAsTemplate(note, 'Trip')).toBe(true);
  expect(await cards.loadTemplates()).toMatchObject([{ items: ['Image'] }]);
});
