import { arrived } from '#features/cards/attachments';
import type { CardsRepository } from '#features/cards/core';
import type { NoteChange } from './NoteChange';

/** An item comes back as it is by now in the other note, to its old place and group. */
export async function moveBetweenNotes(
  cards: CardsRepository,
  threadId: string,
  other: NonNullable<NoteChange['otherNote']>,
  { added = [], removed = [] }: NoteChange,
): Promise<void> {
  for (const { id, attachment } of removed) {
    if (attachment && !(await arrived(attachment))) continue; // Its file could not be taken in.
    await cards.moveMessage(threadId, id, other.id, { groupId: null, sortIndex: other.sortIndex });
  }
  for (const { id, groupId, sortIndex } of added) {
    await cards.moveMessage(other.id, id, threadId, { groupId, sortIndex });
  }
}
