import type { CardMessage } from '#features/cards/core';

/** An open entry in which nothing was written. */
export function isBlankEntry({ type, isCompleted, content, attachment, reference }: CardMessage): boolean {
  return type !== 'media' && !isCompleted && content.trim() === '' && !attachment && !reference;
}
