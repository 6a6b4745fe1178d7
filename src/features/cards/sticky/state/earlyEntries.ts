/*
 * Turns text into new messages for a thread; the settings decide on the type and on whether a line
 * break parts entries.
 */
import { type CardMessage, type CardThread, newCardMessage } from '#features/cards/core';
import type { StickyNoteServices } from './StickyNoteServices';

/** The entries that a text becomes where the Enter key of a note has parted it. */
export function earlyEntries(
  text: string,
  { id: threadId, chatSettings }: CardThread,
  { clock, noteSettings }: Pick<StickyNoteServices, 'clock' | 'noteSettings'>,
): readonly CardMessage[] {
  const { blankTapDefaultType, editorEnterBehavior } = noteSettings;
  const type = blankTapDefaultType === 'none' ? 'todo' : blankTapDefaultType;
  const contents = editorEnterBehavior === 'nextItem' ? text.split('\n') : [text];
  // With 'nextItem', "Milk\n\n Tea " gives Milk and Tea; text of nothing but blanks gives an empty
  // list.
  const written = contents.map((content) => content.trim()).filter(Boolean);
  return written.map((content) => {
    return newCardMessage({ threadId, author: chatSettings.defaultAuthor, type, content }, clock.now());
  });
}
