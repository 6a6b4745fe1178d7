import './FileTile.css';
import type { CardFileAttachment } from '#features/cards/core';
import { formatFileSize, texts } from '#l10n';
import { Pressable } from '#ui_kit';
import { FileKindBadge } from './FileKindBadge';

interface FileTileProps {
  readonly file: CardFileAttachment;
  readonly onOpen: (origin: HTMLElement) => void;
}

/** A file by its kind, name and size. */
export function FileTile({ file, onOpen }: FileTileProps) {
  return (
    <Pressable class="file-tile" onPress={onOpen}>
      <FileKindBadge file={file} />
      <span class="file-tile-text">
        <span class="file-tile-name" dir="auto">
          {file.fileName?.trim() || texts.value.attachmentFile}
        </span>
        {file.fileSize !== null && <bdi class="file-tile-size">{formatFileSize(file.fileSize)}</bdi>}
      </span>
    </Pressable>
  );
}
