import alarmAdd from 'icon:ic:outline-alarm-add';
import alarmOn from 'icon:ic:outline-alarm-on';
import edit from 'icon:ic:outline-edit';
import idea from 'icon:ic:outline-emoji-objects';
import switchSide from 'icon:ic:outline-swap-horiz';
import todo from 'icon:ic:round-check-circle-outline';
import select from 'icon:ic:round-checklist';
import copy from 'icon:ic:round-content-copy';
import trash from 'icon:ic:round-delete-outline';
import quote from 'icon:ic:round-format-quote';
import { attachmentActions } from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { type IconShape, showFloatingSnackBar } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { confirmAndDelete } from './confirmAndDelete';
import { editMessage } from './EditMessageSheet';
import { chatAttachmentActions } from './openChatAttachment';

interface CardChatMessageAction {
  readonly icon: IconShape;
  readonly label: string;
  /** Says more than there is room for. */
  readonly name?: string;
  readonly isDestructive?: boolean;
  readonly run: () => unknown;
}

/** What can be done with a message, in the order of the menu. */
export function chatMessageActions(chat: ThreadChatPageState, message: CardMessage): readonly CardChatMessageAction[] {
  const t = allTexts.value;
  const isMedia = message.type === 'media';
  const isTodo = message.type === 'todo';
  const editing: CardChatMessageAction = { icon: edit, label: t.edit, run: () => editMessage(chat, message) };
  const conversion: CardChatMessageAction = {
    icon: isTodo ? idea : todo,
    label: isTodo ? t.cardKindIdea : t.cardKindTask,
    name: isTodo ? t.convertToIdea : t.convertToTask,
    run: () => chat.toggleType(message),
  };
  return [
    ...attachmentActions(chat.services, message, chatAttachmentActions(chat)).map(
      ({ label, shortLabel = label, ...action }) => ({ ...action, label: shortLabel, name: label }),
    ),
    { icon: copy, label: t.copy, run: () => copyText(message.content) },
    { icon: quote, label: t.messageQuote, run: () => chat.quote(message) },
    ...(isMedia ? [] : [editing]),
    {
      icon: message.reminderAt ? alarmOn : alarmAdd,
      label: t.reminder,
      name: message.reminderAt ? t.reminder : t.setItemReminder,
      run: () => chat.editReminder(message),
    },
    { icon: select, label: t.select, run: () => chat.selection.start(message) },
    ...(isMedia ? [] : [conversion]),
    { icon: switchSide, label: t.switchAction, run: () => chat.switchSide(message) },
    { icon: trash, label: t.commonDelete, isDestructive: true, run: () => confirmAndDelete(chat, message) },
  ];
}

/** True when the clipboard took it. */
export async function copyText(text: string): Promise<boolean> {
  const t = allTexts.value;
  const isCopied = await navigator.clipboard.writeText(text).then(
    () => true,
    () => false,
  );
  showFloatingSnackBar(isCopied ? t.copied : t.pleaseTryAgainLater, { duration: 1400 });
  return isCopied;
}
