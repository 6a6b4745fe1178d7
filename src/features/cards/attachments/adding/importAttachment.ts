import {
  type CardAttachment,
  type CardFileAttachment,
  type CardImageAttachment,
  type CardVideoAttachment,
  type CardVoiceAttachment,
  plainFileName,
} from '#features/cards/core';
import type { FileStore } from '#platform';
import { withPictureWorker } from '../pictures/withPictureWorker';
import { AttachmentFailure, checkContent } from './AttachmentFailure';
import { fileTypeOf, imageTypeOf, videoTypeOf } from './fileTypes';
import { probeVideo } from './probeVideo';
import { type ImportedKind, sizeLimits } from './sizeLimits';

interface ImportServices {
  readonly files: FileStore;
}

/** What only the recorder knows of a voice note. */
export type VoiceDetails = Pick<CardVoiceAttachment, 'durationMs' | 'waveform'>;

/**
 * Takes a file into the store and gives the attachment that names it. Fails with an `AttachmentFailure` when the file
 * itself is the reason; nothing is stored then.
 */
export async function importAttachment(
  services: ImportServices,
  file: File,
  kind: ImportedKind,
  voice: VoiceDetails = { durationMs: null, waveform: null },
): Promise<CardAttachment> {
  await checkContent(file, kind);
  if (file.size > sizeLimits[kind]) throw new AttachmentFailure('tooLarge', kind);
  if (kind === 'image') return importImage(services, file);
  if (kind === 'video') return importVideo(services, file);
  if (kind === 'voice') return { ...(await store(services, file)), type: 'voice', ...voice, ...voiceFields(file) };
  return importFile(services, file);
}

async function importImage({ files }: ImportServices, file: File): Promise<CardImageAttachment> {
  const mimeType = await imageTypeOf(file, file.name);
  const picture = await withPictureWorker((pictures) => pictures.prepare(file, mimeType));
  if (typeof picture === 'string') throw new AttachmentFailure(picture, 'image');
  const { width, height, thumbnail } = picture;
  const stored = await store({ files }, file);
  const small = thumbnail && (await files.add(thumbnail.content));
  return {
    type: 'image',
    ...stored,
    thumbnailPath: null,
    thumbnailHash: small?.hash ?? stored.blobHash,
    thumbnailWidth: thumbnail?.width ?? width,
    thumbnailHeight: thumbnail?.height ?? height,
    width,
    height,
    mimeType,
  };
}

/** A video that this browser cannot play is kept all the same. */
async function importVideo({ files }: ImportServices, file: File): Promise<CardVideoAttachment> {
  const video = await probeVideo(file);
  const stored = await store({ files }, file);
  const frame = video?.firstFrame ?? null;
  return {
    type: 'video',
    ...stored,
    thumbnailPath: null,
    thumbnailHash: frame && (await files.add(frame.content)).hash,
    thumbnailWidth: frame?.width ?? null,
    thumbnailHeight: frame?.height ?? null,
    width: video?.width ?? null,
    height: video?.height ?? null,
    durationMs: video?.durationMs ?? null,
    mimeType: videoTypeOf(file),
  };
}

async function importFile(services: ImportServices, file: File): Promise<CardFileAttachment> {
  const stored = await store(services, file);
  return { type: 'file', ...stored, fileName: plainFileName(file.name) || null, mimeType: fileTypeOf(file) };
}

function voiceFields(file: File) {
  return { transcript: null, mimeType: fileTypeOf(file) };
}

async function store({ files }: ImportServices, file: File) {
  const { hash, size } = await files.add(file);
  return { localPath: null, blobHash: hash, fileSize: size, syncFileId: hash };
}
