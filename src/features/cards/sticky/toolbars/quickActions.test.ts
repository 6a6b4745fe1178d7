import fc from 'fast-check';
import { expect, test } from 'vitest';
import { CardsChangeNotifier, type CardsRepository, type CardThread, openTestCardStore } from '#features/cards/core';
import { moveToNote } from '../state/moveToNote';
import { NoteSettingsStore } from '../state/NoteSettingsStore';
import type { StickyNoteServices } from '../state/StickyNoteServices';
import { StickyNoteState } from '../state/StickyNoteState';

/** One thing that the user does, with a number that chooses the item and whatever else is to choose. */
type Action = (note: StickyNoteState, id: string, choice: number, otherNote: CardThread) => unknown;

const actions: Readonly<Record<string, Action>> = {
  addTodo: (note) => note.entries.add('todo'),
  addIdea: (note) => note.entries.add('idea'),
  type: (note, id, choice) => note.items.type(id, `${note.items.find(id)?.content ?? ''}${choice} `),
  tick: (note, id) => note.entries.toggleCompleted(id),
  remind: (note, id, choice) => {
    const { cards, clock } = note.services;
    return cards
      .changeMessage(note.thread.peek().id, id, { reminderAt: choice % 3 ? clock.now() : null })
      .catch(() => {});
  },
  changePriority: (note, id, choice) => note.entries.changePriority(id, choice % 2 ? 'high' : 'low'),
  move: (note, id, choice) => note.moveItem(id, choice % note.items.list.length),
  delete: (note, id, choice) => note.deleteItem(id, choice % 2 === 0),
  moveAway: (note, id, _, otherNote) => moveToNote(note, note.items.find(id), otherNote),
  undo: (note) => note.undo(),
  redo: (note) => note.redo(),
  finish: (note) => note.finishEditing(),
  name: (note, _, choice) => note.card.typeTitle(`Title ${choice}`),
  pin: (note, _, choice) => note.changeThread({ isPinned: choice % 2 === 0 }),
};

/** A store that does everything in order, but only when it is told to; now and then it cannot write. */
async function openLateStore(isFull: () => boolean) {
  const tasks: (() => void)[] = [];
  const changes = new CardsChangeNotifier();
  const { store, ...services } = await openTestCardStore({
    onChanged: (change) => tasks.push(() => changes.notify(change)),
  });
  const call = (name: string, values: unknown[]) => {
    if (/^(change|edit|move)/.test(name) && isFull()) throw new Error('The disk is full');
    return (Reflect.get(store, name) as (...values: unknown[]) => unknown).apply(store, values);
  };
  const cards = new Proxy(store, {
    get:
      (_, name) =>
      (...values: unknown[]) =>
        new Promise((resolve) => tasks.push(() => resolve((async () => call(String(name), values))()))),
  }) as unknown as CardsRepository;
  const work = async (count: number) => {
    for (let done = 0; done < count && tasks.length > 0; done++) {
      tasks.shift()?.();
      await new Promise((resolve) => setImmediate(resolve));
    }
  };
  return { ...services, store, cards, changes, work };
}

test('whatever is done quickly, also while nothing can be stored, the note shows in the end what the store has', async () => {
  const step = fc.record({
    action: fc.constantFrom(...Object.keys(actions)),
    choice: fc.nat(99),
    tasks: fc.nat(4),
    isFull: fc.integer({ min: 0, max: 9 }).map((chance) => chance === 0),
  });
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 10, maxLength: 40 }), async (steps) => {
      let isFull = false;
      const { store, work, preferences, ...services } = await openLateStore(() => isFull);
      const thread = store.createThread({ title: 'Title' });
      const otherNote = store.createThread({ title: 'Other' });
      const noteSettings = new NoteSettingsStore(preferences);
      const note = new StickyNoteState(thread, {
        ...services,
        noteSettings,
        reminders: { listReminderTimes: () => [] },
      } as unknown as StickyNoteServices);
      void note.load();
      await work(100);
      for (const { action, choice, tasks, ...store } of steps) {
        isFull = store.isFull;
        const { list } = note.items;
        actions[action]?.(note, list[choice % list.length]?.id ?? '', choice, otherNote);
        await work(tasks);
      }
      isFull = false;
      for (let round = 0; round < 3; round++) {
        note.finishEditing(); // Texts that could not be stored are tried again.
        await work(1000);
      }
      const stored = store.loadMessages(thread.id);
      const trimmed = note.items.messages().map((item) => ({ ...item, content: item.content.trim() }));
      expect(trimmed).toEqual(stored.map((item) => ({ ...item, content: item.content.trim() })));
      expect(store.loadThread(thread.id)).toMatchObject({
        title: note.card.title.value,
        isPinned: note.thread.value.isPinned,
      });
      note.close();
    }),
    { numRuns: 60 },
  );
});
