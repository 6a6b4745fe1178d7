import type { CardMessage, CardThread } from '#features/cards/core';
import { NoteChange } from './NoteChange';
import { newEntryPosition } from './newEntryPosition';
import type { StickyNoteState } from './StickyNoteState';
import { placeAt } from './sortIndexes';

/** Brings an item into another note, also when others have moved it meanwhile. False when it stays. */
export async function moveToNote(
  note: StickyNoteState,
  item: CardMessage | null,
  target: CardThread,
): Promise<boolean> {
  if (!item) return false;
  const { cards, clock } = note.services;
  try {
    const place = await cards.loadThread(target.id);
    if (place?.deletedAt !== null) return false; // It was deleted since it was chosen.
    const others = await cards.loadMessages(target.id);
    const message = note.items.find(item.id) ?? item;
    if (target.id === message.threadId) return false;
    const position = newEntryPosition(others, message, () => true);
    const { sortIndex, renumbered } = placeAt(position, others, clock.nowMicros());
    if (renumbered.length > 0) await cards.editMessages(target.id, NoteChange.toEdit({ patched: renumbered }));
    return await note.change({ removed: [message], otherNote: { id: target.id, sortIndex } });
  } catch {
    return false;
  }
}
