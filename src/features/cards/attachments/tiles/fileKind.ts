import text from 'icon:ic:outline-article';
import sound from 'icon:ic:outline-audio-file';
import words from 'icon:ic:outline-description';
import archive from 'icon:ic:outline-folder-zip';
import picture from 'icon:ic:outline-image';
import other from 'icon:ic:outline-insert-drive-file';
import pdf from 'icon:ic:outline-picture-as-pdf';
import slides from 'icon:ic:outline-slideshow';
import table from 'icon:ic:outline-table-chart';
import type { CardFileAttachment } from '#features/cards/core';
import type { IconShape } from '#ui_kit';

interface FileKind {
  readonly icon: IconShape;
  readonly color: string;
}

const otherKind: FileKind = { icon: other, color: '#5c6bc0' };

const kinds: Readonly<Record<string, FileKind>> = Object.fromEntries(
  (
    [
      ['pdf', pdf, '#ef5350'],
      ['doc docx', words, '#42a5f5'],
      ['xls xlsx csv', table, '#66bb6a'],
      ['ppt pptx', slides, '#ff7043'],
      ['zip rar 7z tar gz', archive, '#8d6e63'],
      ['mp3 wav aac m4a', sound, '#ab47bc'],
      ['jpg jpeg png gif webp heic heif', picture, otherKind.color],
      ['txt md markdown html json xml log', text, '#78909c'],
    ] as const
  ).flatMap(([extensions, icon, color]) => extensions.split(' ').map((extension) => [extension, { icon, color }])),
);

/** In lower case without the dot; from the type when the name has none, empty when that says nothing either. */
export function fileExtension({ fileName, mimeType }: Pick<CardFileAttachment, 'fileName' | 'mimeType'>): string {
  const named = /[^/]\.([^./]+)$/.exec(fileName?.trim() ?? '')?.[1];
  if (named) return named.toLowerCase();
  const type = (mimeType ?? '').toLowerCase();
  if (type.includes('pdf')) return 'pdf';
  if (type.startsWith('text/')) return 'txt';
  return /^image\/(.*)/.exec(type)?.[1] ?? '';
}

export function fileKind(file: Pick<CardFileAttachment, 'fileName' | 'mimeType'>): FileKind {
  const extension = fileExtension(file);
  return (Object.hasOwn(kinds, extension) && kinds[extension]) || otherKind;
}
