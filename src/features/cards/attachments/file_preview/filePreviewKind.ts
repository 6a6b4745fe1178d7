import type { CardFileAttachment } from '#features/cards/core';
import { fileExtension } from '../tiles/fileKind';

type FilePreviewKind = 'pdf' | 'image' | 'text' | 'sound' | 'unsupported';

const imageEndings = ['jpg', 'jpeg', 'png', 'gif', 'webp', 'heic', 'heif'];
const textEndings = ['txt', 'md', 'markdown', 'csv', 'json', 'xml', 'html', 'htm', 'log', 'yaml', 'yml'];
const soundEndings = ['mp3', 'wav', 'aac', 'm4a', 'ogg', 'opus'];

/** How the content of a file is shown. Pages and drawings that may hold scripts are texts, or nothing at all. */
export function filePreviewKind(file: Pick<CardFileAttachment, 'fileName' | 'mimeType'>): FilePreviewKind {
  const ending = fileExtension(file);
  const type = (file.mimeType ?? '').toLowerCase();
  if (ending === 'pdf' || type === 'application/pdf') return 'pdf';
  if (imageEndings.includes(ending) || (type.startsWith('image/') && !type.includes('svg'))) return 'image';
  if (soundEndings.includes(ending) || type.startsWith('audio/')) return 'sound';
  const isText = type.startsWith('text/') || type === 'application/json' || type === 'application/xml';
  return isText || textEndings.includes(ending) ? 'text' : 'unsupported';
}
