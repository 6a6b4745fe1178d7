import { type CardMessage, CardMessagePriority } from '#features/cards/core';
import type { EntryDrop } from '#features/cards/todos';
import { isBlankEntry } from '../state/isBlankEntry';
import { newEntryPosition } from '../state/newEntryPosition';
import type { StickyNoteState } from '../state/StickyNoteState';

/** Puts an entry to where it was carried; a todo takes the priority of its new section. */
export function dropEntry(note: StickyNoteState, { id, section, index }: EntryDrop): void {
  const { items, view, editing } = note;
  const message = items.find(id);
  if (!message) return;
  const priority = CardMessagePriority.find(section ?? '') ?? message.priority;
  const isFolded = section !== null && view.collapsedPriorities.has(priority);
  if (isFolded) view.togglePriority(priority);
  const shown = message.type === 'todo' ? view.todosOf(priority).value : view.openIdeas.value;
  const neighbours = shown.map((item) => item.message.peek()).filter((other) => other.id !== id);
  const others = items.messages().filter((other) => other.id !== id);
  const position =
    droppedPosition(others, neighbours, isFolded ? neighbours.length : index) ??
    newEntryPosition(others, { type: message.type, priority }, () => true);
  void note.moveItem(id, position, { priority });
  if (isBlankEntry(message)) editing.focus(id);
  else note.finishEditing();
}

/** The position among all items that brings an entry to place `index` of those shown around it; null without any. */
function droppedPosition(
  others: readonly CardMessage[],
  neighbours: readonly CardMessage[],
  index: number,
): number | null {
  const place = (neighbour: CardMessage | undefined) => others.findIndex(({ id }) => id === neighbour?.id);
  const before = place(neighbours[index - 1] ?? (index > 0 ? neighbours.at(-1) : undefined));
  if (before >= 0) return before + 1;
  const after = place(neighbours[0]);
  return after >= 0 ? after : null;
}
