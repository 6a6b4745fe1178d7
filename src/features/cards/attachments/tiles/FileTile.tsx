import './FileTile.css';
import type { CardFileAttachment } from '#features/cards/core';
import { formatFileSize } from '#l10n';
import { allTexts } from '#l10n/later';
import { Pressable } from '#ui_kit';
import { FileKindBadge } from './FileKindBadge';
import { TileCaption } from './TileCaption';

interface FileTileProps {
  readonly file: CardFileAttachment;
  /** Where it looks different from a file in a message. */
  readonly class?: string;
  readonly onOpen: (origin: HTMLElement) => void;
}

/** A file by its kind, name and size. */
export function FileTile({ file, class: look = 'file-tile', onOpen }: FileTileProps) {
  const { fileName, fileSize } = file;
  return (
    <Pressable class={look} onPress={onOpen}>
      <FileKindBadge file={file} />
      <TileCaption
        name={fileName?.trim() || allTexts.value.attachmentFile}
        detail={fileSize === null ? null : formatFileSize(fileSize)}
      />
    </Pressable>
  );
}
