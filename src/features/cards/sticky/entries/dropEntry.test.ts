import { isDeepStrictEqual } from 'node:util';
import { expect, test } from 'vitest';
import { openTestCardStore, prioritiesFromHighest } from '#features/cards/core';
import { NoteSettingsStore } from '../state/NoteSettingsStore';
import type { StickyNoteServices } from '../state/StickyNoteServices';
import { StickyNoteState } from '../state/StickyNoteState';
import { dropEntry } from './dropEntry';

test.each([1, 2, 3, 4, 5])(
  'a carried todo stands where it was let go, all others keep their order (seed %i)',
  async (seed) => {
    const { cards, changes, clock, preferences } = await openTestCardStore();
    const todoGroups = ['shop', 'home'].map((id, sortIndex) => ({ id, name: id, sortIndex, colorIndex: 0 }));
    const thread = await cards.createThread({ chatSettings: { todoGroups } });
    const services = { cards, changes, clock, noteSettings: new NoteSettingsStore(preferences) };
    const note = new StickyNoteState(thread, services as unknown as StickyNoteServices); // The others are for the page.
    await note.load();
    let state = seed;
    const pick = <T>(choices: readonly T[]) => {
      state = (state * 48271) % 2147483647;
      return choices[state % choices.length] as T;
    };
    const groupIds = [null, 'shop', 'home'];
    for (const content of 'abcdefghijkl') {
      const priority = pick(prioritiesFromHighest);
      note.insertItem(note.items.list.length, { type: 'todo', content, priority, groupId: pick(groupIds) });
    }
    const sections = () => {
      const textsOf = (todos: typeof note.view.openTodos.value) => todos.map(({ message }) => message.value.content);
      return new Map(prioritiesFromHighest.map((priority) => [priority, textsOf(note.view.todosOf(priority).value)]));
    };
    for (let move = 0; move < 40; move++) {
      note.view.selectGroup(pick(groupIds));
      const todo = pick(note.view.openTodos.value);
      if (!todo) continue;
      const before = sections();
      const { content } = todo.message.value;
      const section = pick(prioritiesFromHighest);
      const expected = new Map(
        [...before].map(([priority, texts]) => [priority, texts.filter((text) => text !== content)]),
      );
      const index = pick([...(expected.get(section) ?? []), content].map((_, place) => place));
      expected.get(section)?.splice(index, 0, content);
      if (isDeepStrictEqual(expected, before)) continue; // Let go at its old place, it is not dropped.
      dropEntry(note, { id: todo.id, section, index });
      expect(sections()).toEqual(expected);
      if (pick([true, false])) {
        note.undo();
        expect(sections()).toEqual(before);
      }
    }
    await note.items.load();
    expect(note.items.messages()).toEqual(await cards.loadMessages(thread.id));
  },
);
