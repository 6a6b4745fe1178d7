import { previewItems } from '#features/cards/appearance';
import { type CardMessage, type CardThread, isShownAmong } from '#features/cards/core';
import { nameByText, texts } from '#l10n';

type NamedCard = Pick<CardThread, 'title' | 'hideFromStickyView' | 'hideFromChatView'>;

/**
 * What a list or a message calls a card. One without a title goes by the line that its tile begins with. Most cards are a
 * note and a chat at once: `isChat` tells as which one the user sees it.
 */
export function cardName(
  card: NamedCard,
  items: readonly CardMessage[],
  isChat = !isShownAmong('notes', card),
): string {
  const [first] = card.title.trim() ? [] : previewItems(items);
  const { untitledChat, untitledNote } = texts.value;
  return nameByText(card.title, first?.content ?? '', isChat ? untitledChat : untitledNote);
}
