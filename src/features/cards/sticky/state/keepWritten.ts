import { isBlankEntry } from './isBlankEntry';
import type { StickyNoteState } from './StickyNoteState';

/**
 * Whoever goes on writing keeps what somebody else deleted meanwhile: the note, or the entry with the caret. Where that was
 * moved, they write in it there, and its old note may go.
 */
export function keepWritten(note: StickyNoteState, writtenIds: readonly string[]): void {
  const { card, items, thread, services } = note;
  const away = items.away && writtenIds.includes(items.away.id) ? items.away : null;
  if (away || card.isGone.peek()) {
    const shown = card.isGone.peek() ? items.messages() : away ? [away] : [];
    const written = shown.map((item) => items.asStored(item)).filter((item) => !isBlankEntry(item));
    const gone = { card: thread.peek(), writtenId: away?.id ?? null, items: written };
    void note.run(() => services.cards.bringBack(gone));
  } else if (thread.peek().deletedAt) void card.change({ deletedAt: null });
}
