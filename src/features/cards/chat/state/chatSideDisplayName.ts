import type { CardChatSettings, CardMessageAuthor } from '#features/cards/core';
import { texts } from '#l10n';

/** The name that the user gave to one side, else the usual one in the shown language. */
export function chatSideDisplayName(settings: CardChatSettings, author: CardMessageAuthor): string {
  const isSender = author === 'sender';
  return (
    (isSender ? settings.senderName : settings.receiverName).trim() || (isSender ? texts.value.me : texts.value.them)
  );
}
