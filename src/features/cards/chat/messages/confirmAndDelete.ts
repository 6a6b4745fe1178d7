import type { CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { confirmDestructiveAction } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';

/** What a question says before messages are deleted. */
export function deletionWarning(messages: readonly CardMessage[]): string {
  const { thisActionCannotBeUndone, pendingItemReminderWillBeCancelled } = allTexts.value;
  const hasReminder = messages.some((message) => message.reminderAt !== null);
  return hasReminder ? `${thisActionCannotBeUndone}\n${pendingItemReminderWillBeCancelled}` : thisActionCannotBeUndone;
}

/** True when the message was deleted. */
export async function confirmAndDelete(chat: ThreadChatPageState, message: CardMessage): Promise<boolean> {
  const { deleteThisMessage: title, commonDelete: confirmLabel } = allTexts.value;
  const question = { title, message: deletionWarning([message]), confirmLabel };
  const isWanted = await confirmDestructiveAction(chat.services.navigator, question);
  if (isWanted) await chat.deleteMessage(message);
  return isWanted;
}
