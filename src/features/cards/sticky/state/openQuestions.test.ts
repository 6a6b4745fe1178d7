import type { VNode } from 'preact';
import { expect, test } from 'vitest';
import type { CardMessagePatch } from '#features/cards/core';
import { deleteCompletedTodos } from '../entries/deleteEntry';
import { NotePhone } from '../testing/NotePhone';
import type { StickyNoteState } from './StickyNoteState';

const tools = { id: 'tools', name: 'Tools', sortIndex: 1, colorIndex: 0 };
const done = { isCompleted: true };
const later = { micros: 2_000_000_000_000_000, isUtc: false };

/**
 * The part of a question's props that the test reads to find and press a button.
 */
interface Question {
  readonly actions: readonly VNode<{ readonly look: string; readonly onPress: () => void }>[];
}

const deleteTools = ({ groups }: StickyNoteState) => {
  const entry = groups.entries.find(({ id }) => id === tools.id);
  return entry && groups.deleteAfterAsking(entry);
};
const tickMilk = ({ entries }: StickyNoteState) => entries.toggleCompleted('m2');

// Saw and Drill are tools and done, Milk and Tea are neither.
test.each<[string, (note: StickyNoteState) => unknown, Record<string, CardMessagePatch>, left: readonly string[]]>([
  ['a group with its todos', deleteTools, {}, ['Milk', 'Tea']],
  ['a group to which another todo has come', deleteTools, { m2: { groupId: 'tools' } }, ['Milk', 'Tea']],
  ['a group from which a todo has gone', deleteTools, { m0: { groupId: null } }, ['Saw, done', 'Milk', 'Tea']],
  ['completed todos', deleteCompletedTodos, {}, ['Milk', 'Tea']],
  ['completed todos, with another one by now', deleteCompletedTodos, { m2: done }, ['Milk, done', 'Tea']],
  ['completed todos, one open again', deleteCompletedTodos, { m0: { isCompleted: false } }, ['Saw', 'Milk', 'Tea']],
  ['ticking', tickMilk, {}, ['Saw, done', 'Drill, done', 'Milk, done', 'Tea']],
  ['ticking what is done by now', tickMilk, { m2: done }, ['Saw, done', 'Drill, done', 'Milk, done', 'Tea']],
])('an answer is for what its question named, as far as that is still so: %s', async (_, ask, changes, left) => {
  const [ann, ben] = await NotePhone.openTwo('Saw', 'Drill', 'Milk', 'Tea');
  const { id: threadId } = ann.note.thread.peek();
  ann.store.changeThread(threadId, { chatSettings: { todoGroups: [tools] } });
  for (const id of ['m0', 'm1']) ann.store.changeMessage(threadId, id, { groupId: 'tools', ...done });
  ann.store.changeMessage(threadId, 'm2', { reminderAt: later });
  await ann.send(ben);
  const meanwhile = async () => {
    const change = ([id, patch]: [string, CardMessagePatch]) => ben.store.changeMessage(threadId, id, patch);
    await ben.do(() => Object.entries(changes).forEach(change));
    await ben.send(ann);
  };
  // The question is not drawn: its buttons are read from the props of the rendered node. The
  // promise settles when the question calls close.
  const push = (render: (page: object) => VNode<Question>) => {
    return new Promise((close) => {
      const { actions } = render({ close }).props;
      // The press waits until ben's changes have reached ann, so the answer meets a note that
      // differs from the one asked about.
      void meanwhile().then(() => actions.find(({ props }) => props.look === 'filled')?.props.onPress());
    });
  };
  // This must come before asking, so that the question reaches the push above.
  Object.assign(ann.note.services, { navigator: { push }, reminders: { listReminderTimes: () => [later] } });
  await ask(ann.note);
  await ann.do(() => {});
  const shown = ann.store.loadMessages(threadId).map((todo) => todo.content + (todo.isCompleted ? ', done' : ''));
  expect(shown).toEqual(left);
});
