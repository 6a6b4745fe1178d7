import { followArriving } from '#features/cards/attachments';
import { NoteChange } from './NoteChange';
import type { StickyNoteState } from './StickyNoteState';

/** Shows what arrives in an open note, until the given function is called. What was picked together is one step. */
export function takeInFiles({ thread, items, history, scrollTarget, view, services }: StickyNoteState): () => void {
  return followArriving(thread.peek().id, {
    add: (added) => {
      items.show({ added });
      history.record({ added });
      const { attachmentEntry } = services.noteSettings;
      // Else nothing would tell that they came.
      if (attachmentEntry === 'hidden' || attachmentEntry === 'shortcut') view.isMediaUncovered.value = true;
      const last = added.at(-1);
      if (last) scrollTarget.value = { id: last.id };
    },
    replace: (item) => {
      const shown = items.find(item.id);
      if (shown) items.show({ patched: [NoteChange.patch(shown, item)] });
      history.settle(item.id, item);
    },
    remove: (item) => {
      items.show({ removed: [item] });
      history.settle(item.id, null);
    },
  });
}
