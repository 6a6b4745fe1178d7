import { mediaNames, ownName } from '#features/cards/appearance';
import type { CardMessage } from '#features/cards/core';
import { previewText } from './previewText';

/** What was said last. The items stand in the order of the note, where a new one can come first. */
export function lastMessage(items: readonly CardMessage[]): CardMessage | null {
  let last: CardMessage | null = null;
  for (const item of items) {
    if (item.content.trim() && (!last || item.createdAt.micros >= last.createdAt.micros)) last = item;
  }
  return last;
}

export function lastMessageText({ contentType, content }: CardMessage): string {
  return previewText(ownName(contentType, content)) || (mediaNames()[contentType] ?? '');
}
