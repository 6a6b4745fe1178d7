import { texts } from '#l10n';
import { confirmDestructiveAction } from '#ui_kit';
import type { StickyNoteState } from './StickyNoteState';

/** Asks before. */
export async function deleteEntry(note: StickyNoteState, id: string): Promise<void> {
  const t = texts.value;
  const message = note.items.find(id);
  if (!message) return;
  const question = {
    title: message.type === 'todo' ? t.deleteTodoConfirm : t.deleteIdeaConfirm,
    confirmLabel: t.commonDelete,
    ...(message.reminderAt && { message: t.pendingItemReminderWillBeCancelled }),
  };
  if (await confirmDestructiveAction(note.services.navigator, question)) await note.deleteItem(id);
}
