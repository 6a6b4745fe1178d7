import download from 'icon:ic:outline-file-download';
import type { ComponentChildren } from 'preact';
import { useEffect } from 'preact/hooks';
import { type CardFileAttachment, type CardMessage, normalizeBlobHash } from '#features/cards/core';
import { transferFiles, transferOf, withPercentage } from '#features/cards/sync';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { Button } from '#ui_kit';
import { transferText } from '../transfers/transferText';
import { CardFileInfoCard } from './CardFileInfoCard';
import { filePreviewKind } from './filePreviewKind';
import { ImagePreview } from './ImagePreview';
import { PdfPreview } from './PdfPreview';
import { SoundPreview } from './SoundPreview';
import { TextPreview } from './TextPreview';

interface FilePreviewBodyProps {
  readonly item: CardMessage;
  readonly file: CardFileAttachment;
  readonly files: FileStore;
}

/** What is in a file, as far as it can be shown. */
export function FilePreviewBody({ item, file, files }: FilePreviewBodyProps) {
  const t = allTexts.value;
  const hash = normalizeBlobHash(file.blobHash);
  const isMissing = hash !== null && !files.has(hash);
  useEffect(() => {
    if (isMissing) void transferFiles.peek()?.([hash]);
  }, [hash]);
  const about = (message: string, action?: ComponentChildren) => (
    <div class="file-preview-body file-preview-about">
      <CardFileInfoCard file={file} addedAt={item.createdAt} message={message}>
        {action}
      </CardFileInfoCard>
    </div>
  );
  if (!hash) return about(t.fileNotDownloaded);
  if (isMissing) {
    const transfer = transferOf([hash]);
    const fetch = transfer?.stage === 'downloading' ? null : transferFiles.value;
    const message = transfer ? withPercentage(transferText(transfer).title, transfer.part) : t.fileNotDownloaded;
    return about(message, fetch && <Button label={t.download} icon={download} onPress={() => void fetch([hash])} />);
  }
  switch (filePreviewKind(file)) {
    case 'pdf':
      return <PdfPreview hash={hash} files={files} fallback={about(t.previewNotSupportedYet)} />;
    case 'image':
      return <ImagePreview hash={hash} files={files} fallback={about(t.couldNotPreviewImage)} />;
    case 'text':
      return <TextPreview hash={hash} files={files} fallback={about(t.couldNotPreviewText)} />;
    case 'sound':
      return <SoundPreview file={file} files={files} />;
    case 'unsupported':
      return about(t.previewNotSupportedYet);
  }
}
