import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { type CardFileAttachment, type CardMessage, normalizeBlobHash } from '#features/cards/core';
import { formatDate, formatFileSize, texts } from '#l10n';
import type { FileStore } from '#platform';
import { ActivityIndicator } from '#ui_kit';
import { FileKindBadge } from './FileKindBadge';
import { filePreviewKind } from './filePreviewKind';
import { loadTextPreview, type TextPreviewContent } from './loadTextPreview';

interface FilePreviewBodyProps {
  readonly item: CardMessage;
  readonly file: CardFileAttachment;
  readonly files: FileStore;
}

/** What is in a file, as far as it can be shown. */
export function FilePreviewBody({ item, file, files }: FilePreviewBodyProps) {
  const t = texts.value;
  const hash = normalizeBlobHash(file.blobHash);
  const isHere = hash !== null && files.has(hash);
  const kind = filePreviewKind(file);
  const about = (message: string) => <AboutFile item={item} file={file} message={message} />;
  if (!isHere) return about(t.fileNotDownloaded);
  if (kind === 'text') return <TextPreview hash={hash} files={files} about={about} />;
  return about(t.previewNotSupportedYet);
}

interface AboutFileProps {
  readonly item: CardMessage;
  readonly file: CardFileAttachment;
  readonly message: string;
}

function AboutFile({ item, file, message }: AboutFileProps) {
  const facts = [file.fileSize === null ? null : formatFileSize(file.fileSize), formatDate(item.createdAt, 'yMMMdHm')];
  return (
    <div class="file-preview-body file-preview-about">
      <FileKindBadge file={file} />
      <h2 class="file-preview-name" dir="auto">
        {file.fileName?.trim() || texts.value.attachmentFile}
      </h2>
      <p class="file-preview-facts">{facts.filter((fact) => fact !== null).join(' · ')}</p>
      <p class="file-preview-facts">{message}</p>
    </div>
  );
}

interface TextPreviewProps {
  readonly hash: string;
  readonly files: FileStore;
  readonly about: (message: string) => preact.JSX.Element;
}

function TextPreview({ hash, files, about }: TextPreviewProps) {
  const t = texts.value;
  const content = useSignal<TextPreviewContent | 'failed' | null>(null);
  useEffect(() => {
    const load = async () => {
      const file = await files.read(hash);
      content.value = file ? await loadTextPreview(file) : 'failed';
    };
    load().catch(() => {
      content.value = 'failed';
    });
  }, [hash]);
  if (content.value === null) return <ActivityIndicator isCentred />;
  if (content.value === 'failed') return about(t.couldNotPreviewText);
  const { text, isTruncated } = content.value;
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: A keyboard can scroll it then.
    <div class="file-preview-body file-preview-text" tabIndex={0}>
      {isTruncated && <p class="file-preview-note">{t.showingFirst256Kb}</p>}
      <pre dir="auto">{text}</pre>
    </div>
  );
}
