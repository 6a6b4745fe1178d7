import { arrived, cancelArriving } from '#features/cards/attachments';
import { type CardMessage, CardReminder, newCardMessage } from '#features/cards/core';
import { formatTimestamp } from '#l10n';
import { allTexts } from '#l10n/later';
import type { Time } from '#platform';
import { confirmDestructiveAction, hapticImpactIfEnabled, showFloatingSnackBar } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { pickForwardTarget } from './ChatForwardTargetSheet';
import { copyText } from './chatMessageActions';
import { deletionWarning } from './confirmAndDelete';

export async function copySelectedAsText(chat: ThreadChatPageState): Promise<void> {
  const text = messagesAsText(chat.selection.messages());
  if (text && (await copyText(text))) chat.selection.end();
}

/** Each message below its time. Those without a text are left out. */
export function messagesAsText(messages: readonly CardMessage[]): string {
  const withText = messages.filter((message) => message.content.trim());
  return withText.map((message) => `${formatTimestamp(message.createdAt)}\n${message.content.trim()}`).join('\n\n');
}

export async function forwardSelected(chat: ThreadChatPageState): Promise<void> {
  const { cards, clock, navigator } = chat.services;
  const t = allTexts.value;
  await chat.run(async () => {
    const others = (await cards.loadThreads()).filter((thread) => {
      return thread.id !== chat.thread.peek().id && !thread.isArchived && !thread.deletedAt;
    });
    if (others.length === 0) {
      showFloatingSnackBar(t.noOtherNotesYet, { duration: 1600 });
      return;
    }
    const target = await pickForwardTarget(navigator, others);
    if (!target) return;
    if ((await cards.loadThread(target.id))?.deletedAt !== null) {
      showFloatingSnackBar(t.pleaseTryAgainLater, { duration: 1600 }); // It was deleted since it was chosen.
      return;
    }
    const messages = await withStoredFiles(chat.selection.messages());
    await cards.editMessages(target.id, { added: forwardedCopies(messages, target.id, clock.now()) });
    chat.selection.end();
    showFloatingSnackBar(t.forwarded, { duration: 1600 });
  });
}

/** Waits for files that were still being taken in when their messages were chosen. Those that never came are left out. */
export async function withStoredFiles(messages: readonly CardMessage[]): Promise<readonly CardMessage[]> {
  const stored = await Promise.all(
    messages.map(async (message) => {
      if (!message.attachment) return message;
      const attachment = await arrived(message.attachment);
      return attachment && { ...message, attachment };
    }),
  );
  return stored.filter((message) => message !== null);
}

/** Copies for another card, open and without reminder; a millisecond between them keeps their order there. */
export function forwardedCopies(messages: readonly CardMessage[], threadId: string, now: Time): readonly CardMessage[] {
  return messages.map((message, position) => {
    const { id, createdAt, sortIndex, isCompleted, completedAt, groupId, reference, ...kept } = message;
    const time = { ...now, micros: now.micros + position * 1000 };
    return newCardMessage({ ...kept, ...CardReminder.none, threadId }, time);
  });
}

export async function deleteSelected(chat: ThreadChatPageState): Promise<void> {
  const { cards, navigator } = chat.services;
  const counted = chat.selection.messages();
  const t = allTexts.value;
  const title = t.deleteMessagesConfirm(counted.length);
  const question = { title, message: deletionWarning(counted), confirmLabel: t.commonDelete };
  if (!(await confirmDestructiveAction(navigator, question))) return;
  const messages = chat.selection.messages(); // Without those that others have moved away.
  const results = await Promise.allSettled(
    messages.map(async ({ threadId, id }) => cancelArriving(cards, id) || cards.deleteMessage(threadId, id)),
  );
  const deleted = messages.filter((_, index) => results[index]?.status === 'fulfilled');
  chat.selection.drop(new Set(deleted.map(({ id }) => id)));
  const failedCount = messages.length - deleted.length;
  if (failedCount === 0) return;
  hapticImpactIfEnabled();
  showFloatingSnackBar(t.messagesNotDeletedCount(failedCount), { duration: 2200 });
}
