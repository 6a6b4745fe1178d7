import {
  type AttachmentItemActions,
  openAttachment,
  openMediaGallery,
  showAttachmentActions,
} from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import type { StickyNoteState } from '../state/StickyNoteState';
import { deleteEntry } from './deleteEntry';

/** Shows the photo, video, file or place that was tapped above a note. */
export async function openNoteAttachment(note: StickyNoteState, item: CardMessage, tile: Element): Promise<void> {
  const list = tile.closest('ul');
  const findTile = (id: string) => list?.querySelector(`[data-row="${CSS.escape(id)}"]`) ?? null;
  const items = note.view.media.peek().map(({ message }) => message.peek());
  await openAttachment(note.services, item, { items, findTile, actions: noteAttachmentActions(note) });
}

/** Shows all attachments of a note on a page of their own. */
export function openNoteGallery(note: StickyNoteState): Promise<void> {
  const items = note.view.media.peek().map(({ message }) => message.peek());
  return openMediaGallery(note.services, items, noteAttachmentActions(note));
}

/** Offers what can be done with an attachment that is held. */
export async function showNoteAttachmentActions(note: StickyNoteState, item: CardMessage): Promise<void> {
  const next = await showAttachmentActions(note.services, item, noteAttachmentActions(note));
  await next?.();
}

/** A note in the trash can only be read. */
function noteAttachmentActions(note: StickyNoteState): AttachmentItemActions {
  if (note.isReadOnly) return {};
  return {
    quote: ({ id }) => note.entries.quote(id),
    remove: ({ id }) => deleteEntry(note, id),
  };
}
