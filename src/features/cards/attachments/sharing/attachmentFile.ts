import { type CardAttachment, normalizeBlobHash } from '#features/cards/core';
import type { Clock, FileStore } from '#platform';
import { arrived } from '../adding/arrivingItems';
import { endingOfType, imageTypeOf } from '../adding/fileTypes';

/** Those that are a file of the user. */
export type FiledAttachment = Exclude<CardAttachment, { type: 'location' | 'link' }>;

interface FileServices {
  readonly files: FileStore;
  readonly clock: Clock;
}

const nameStarts = { image: 'corvelin_img_', video: 'corvelin_vid_', voice: 'corvelin_voice_' } as const;

/** The stored file as other apps get it, with a name and type that tell what it is; null when it is not here. */
export async function attachmentFile(services: FileServices, attachment: FiledAttachment): Promise<File | null> {
  const stored = await arrived(attachment);
  const hash = stored && normalizeBlobHash(stored.blobHash);
  const content = hash && (await services.files.read(hash));
  if (!content) return null;
  // Earlier versions did not recognise some pictures.
  const isUnknown = stored.type === 'image' && endingOfType(stored.mimeType) === '';
  const type = isUnknown ? await imageTypeOf(content) : (stored.mimeType ?? '');
  return new File([content], exportName(services.clock, stored, type), { type });
}

function exportName(clock: Clock, attachment: FiledAttachment, type: string): string {
  if (attachment.type === 'file') {
    const name = attachment.fileName ?? '';
    return /[^.]/.test(name) ? name : `file${endingOfType(type)}`;
  }
  const millis = Math.floor(clock.nowMicros() / 1000);
  return `${nameStarts[attachment.type]}${millis}${endingOfType(type)}`;
}
