import './CardFileInfoCard.css';
import type { ComponentChildren } from 'preact';
import type { CardFileAttachment } from '#features/cards/core';
import { formatDate, formatFileSize } from '#l10n';
import { allTexts } from '#l10n/later';
import type { Time } from '#platform';
import { Icon, SettingsValueTable } from '#ui_kit';
import { fileExtension, fileKind } from '../tiles/fileKind';

interface CardFileInfoCardProps {
  readonly file: CardFileAttachment;
  readonly addedAt: Time;
  /** Why there is nothing else to see. */
  readonly message: string;
  /** What can be done about it. */
  readonly children?: ComponentChildren;
}

/** What is known of a file whose content cannot be shown. */
export function CardFileInfoCard({ file, addedAt, message, children }: CardFileInfoCardProps) {
  const t = allTexts.value;
  const { icon, color } = fileKind(file);
  const { fileName, fileSize, mimeType } = file;
  return (
    <div class="file-info-card">
      <span class="file-info-card-icon" style={{ '--file-kind': color }}>
        <Icon icon={icon} size={40} />
      </span>
      <h2 class="file-info-card-name" dir="auto">
        {fileName?.trim() || t.attachmentFile}
      </h2>
      <p class="file-info-card-message">{message}</p>
      {children}
      <SettingsValueTable
        rows={[
          [t.fileType, fileExtension(file).toUpperCase() || mimeType || '-'],
          [t.fileSize, fileSize === null ? '-' : formatFileSize(fileSize)],
          ['MIME', mimeType || '-'],
          [t.fileAdded, formatDate(addedAt, 'yMMMd')],
        ]}
      />
    </div>
  );
}
