import type { CardMessage, CardMessageReference } from '#features/cards/core';
import { allTexts } from '#l10n/later';

/** What stands for a message: its text, else the name of its file, else what kind it is. */
export function messageLabel({ content, contentType, type, attachment }: CardMessage): string {
  const fileName = attachment && 'fileName' in attachment ? attachment.fileName : null;
  return content.trim() || fileName || kindLabel(contentType, type);
}

/** The same for a quoted message, also when that is gone. */
export function referenceLabel(reference: CardMessageReference): string {
  return reference.contentSnapshot.trim() || kindLabel(reference.contentTypeSnapshot, reference.typeSnapshot);
}

function kindLabel(contentType: CardMessage['contentType'], type: CardMessage['type']): string {
  const t = allTexts.value;
  const names = { image: t.attachmentImage, video: t.attachmentVideo, voice: t.voice, file: t.attachmentFile };
  if (contentType === 'location') return t.iconNameLocation;
  if (contentType in names) return names[contentType as keyof typeof names];
  return type === 'todo' ? t.cardKindTask : t.cardKindIdea;
}
