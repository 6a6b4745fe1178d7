import './AttachmentTransferBadge.css';
import waiting from 'icon:ic:outline-hourglass-empty';
import failed from 'icon:ic:round-priority-high';
import { CardAttachment } from '#features/cards/core';
import { transferOf } from '#features/cards/sync';
import { Icon, type Navigator, Pressable, prepareOnce } from '#ui_kit';
import { transferText } from './transferText';

interface AttachmentTransferBadgeProps {
  readonly attachment: CardAttachment | null;
  readonly navigator: Navigator;
}

/** Lies over the corner of a tile while its files are on their way, or cannot come further. */
export function AttachmentTransferBadge({ attachment, navigator }: AttachmentTransferBadgeProps) {
  const hashes = CardAttachment.referencedBlobHashes(attachment);
  const transfer = transferOf(hashes);
  if (!transfer) return null;
  const { stage, part } = transfer;
  const isRunning = stage === 'uploading' || stage === 'downloading';
  const open = async () => {
    const prepared = await prepareOnce(() => import('./AttachmentTransferSheet'));
    if (!prepared) return;
    const { AttachmentTransferSheet } = prepared;
    await navigator.push((page) => <AttachmentTransferSheet hashes={hashes} page={page} />, 'sheet');
  };
  return (
    <Pressable
      class="transfer-badge"
      data-stage={stage}
      aria-label={transferText(transfer).title}
      onPress={() => void open()}
    >
      {isRunning ? (
        <span class="transfer-badge-ring" data-endless={part === null} style={{ '--part': part ?? 0.25 }} />
      ) : (
        <Icon icon={stage === 'awaited' ? waiting : failed} size={16} />
      )}
    </Pressable>
  );
}
