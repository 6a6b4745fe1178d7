import { kindLabel } from '#features/cards/appearance';
import type { CardMessage } from '#features/cards/core';
import { formatDate, formatDuration } from '#l10n';
import { isSameDay, type Time } from '#platform';
import { fileExtension } from '../tiles/fileKind';

export const cardMediaKinds = ['image', 'video', 'file', 'voice'] as const;
export type CardMediaKind = (typeof cardMediaKinds)[number];

export interface CardMediaDay {
  readonly day: Time;
  readonly items: readonly CardMessage[];
}

/** The items that are a photo, video, file or recording, the newest first. */
export function galleryItems(items: readonly CardMessage[]): readonly CardMessage[] {
  return items
    .filter(({ attachment, contentType }) => attachment?.type === contentType && isMediaKind(contentType))
    .sort((a, b) => b.sortIndex - a.sortIndex || b.createdAt.micros - a.createdAt.micros);
}

/** Those of one kind, or all, that the words are found in; items of one day that follow each other stand together. */
export function mediaDays(
  items: readonly CardMessage[],
  kind: CardMediaKind | null,
  words: string,
): readonly CardMediaDay[] {
  const query = words.trim().toLowerCase();
  const days: { day: Time; items: CardMessage[] }[] = [];
  for (const item of items) {
    if (kind && item.contentType !== kind) continue;
    if (!searchTexts(item).some((text) => text.toLowerCase().includes(query))) continue;
    const last = days.at(-1);
    if (last && isSameDay(last.day, item.createdAt)) last.items.push(item);
    else days.push({ day: item.createdAt, items: [item] });
  }
  return days;
}

function isMediaKind(contentType: string): contentType is CardMediaKind {
  return cardMediaKinds.some((kind) => kind === contentType);
}

function searchTexts({ attachment, content, createdAt }: CardMessage): readonly string[] {
  const found = [content, formatDate(createdAt, 'yMMMd'), formatDate(createdAt, 'Hm')];
  if (attachment && isMediaKind(attachment.type)) found.push(attachment.type, kindLabel(attachment.type));
  if (attachment && 'mimeType' in attachment) found.push(attachment.mimeType ?? '');
  if (attachment?.type === 'file') found.push(attachment.fileName ?? '', fileExtension(attachment));
  if (attachment && 'durationMs' in attachment)
    found.push(formatDuration(Math.round((attachment.durationMs ?? 0) / 1000)));
  return found;
}
