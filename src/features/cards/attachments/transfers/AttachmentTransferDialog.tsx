import './AttachmentTransferDialog.css';
import download from 'icon:ic:outline-file-download';
import waiting from 'icon:ic:outline-hourglass-empty';
import { useEffect } from 'preact/hooks';
import { transferFiles, transferOf } from '#features/cards/sync';
import { texts } from '#l10n';
import type { FileStore } from '#platform';
import { Button, CardActionSheetFrame, type OpenPage, ProgressBar } from '#ui_kit';
import { transferText } from './transferText';

interface AttachmentTransferDialogProps {
  readonly hash: string;
  readonly name: string | null;
  readonly files: FileStore;
  readonly page: OpenPage;
}

/** Fetches a file and closes once it is here. */
export function AttachmentTransferDialog({ hash, name, files, page }: AttachmentTransferDialogProps) {
  const t = texts.value;
  const isHere = files.has(hash);
  useEffect(() => void transferFiles.peek()?.([hash]), [hash]);
  useEffect(() => {
    if (isHere) page.close();
  }, [isHere, page]);
  const transfer = transferOf([hash]);
  const hasEnded = transfer?.stage === 'awaited' || transfer?.stage === 'downloadFailed';
  const { title, description } = transferText(transfer ?? { stage: 'downloading', part: null, failure: null });
  const part = transfer?.part ?? null;
  return (
    <CardActionSheetFrame
      title={title}
      icon={transfer?.stage === 'awaited' ? waiting : download}
      message={hasEnded ? description : (name ?? undefined)}
      actions={[<Button key="close" label={t.close} look="tinted" onPress={() => page.close()} />]}
    >
      {!hasEnded && <ProgressBar class="attachment-transfer-progress" label={title} value={part} />}
      {!hasEnded && part !== null && <p class="attachment-transfer-part">{Math.round(part * 100)}%</p>}
    </CardActionSheetFrame>
  );
}
