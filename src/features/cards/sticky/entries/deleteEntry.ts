import { allTexts } from '#l10n/later';
import { confirmDestructiveAction } from '#ui_kit';
import type { StickyNoteState } from '../state/StickyNoteState';

/** Asks before; true when the entry is gone. */
export async function deleteEntry(note: StickyNoteState, id: string): Promise<boolean> {
  const t = allTexts.value;
  const message = note.items.find(id);
  if (!message) return false;
  const titles = { todo: t.deleteTodoConfirm, idea: t.deleteIdeaConfirm, media: t.removeAttachment };
  const question = {
    title: titles[message.type],
    confirmLabel: t.commonDelete,
    ...(message.reminderAt && { message: t.pendingItemReminderWillBeCancelled }),
  };
  const isWanted = await confirmDestructiveAction(note.services.navigator, question);
  if (isWanted) await note.deleteItem(id);
  return isWanted;
}

/** Those that are shown: while one group is chosen, the others keep theirs. */
export async function deleteCompletedTodos(note: StickyNoteState): Promise<void> {
  const t = allTexts.value;
  const completed = note.view.completed.value.map(({ message }) => message.value);
  const question = {
    title: t.deleteCompletedTodos,
    message: t.itemsCount(completed.length),
    confirmLabel: t.commonDelete,
  };
  if (!(await confirmDestructiveAction(note.services.navigator, question))) return;
  await note.change({ removed: completed.filter(({ id }) => note.items.find(id)?.isCompleted) });
}
