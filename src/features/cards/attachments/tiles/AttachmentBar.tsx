import './AttachmentBar.css';
import file from 'icon:ic:outline-insert-drive-file';
import voice from 'icon:ic:outline-mic';
import place from 'icon:ic:outline-place';
import down from 'icon:ic:round-keyboard-arrow-down';
import { CardAttachment, type CardMessageContentType } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { Icon, IconButton, type IconShape, Pressable } from '#ui_kit';
import { AttachmentPicture } from './AttachmentPicture';
import type { AttachmentItem } from './AttachmentStrip';
import { PlayMark } from './PlayMark';

interface AttachmentBarProps {
  readonly items: readonly AttachmentItem[];
  readonly files: FileStore;
  readonly onOpenAll: () => void;
  readonly onExpand: () => void;
}

/** All others are files. */
const icons: Partial<Record<CardMessageContentType, IconShape>> = { voice, location: place };
/** More have no room on any phone. */
const mostThumbs = 12;

/**
 * The attachments of a note as one line: small pictures and how many there are. It opens all of them; the arrow unfolds
 * them here.
 */
export function AttachmentBar({ items, files, onOpenAll, onExpand }: AttachmentBarProps) {
  const t = allTexts.value;
  const count = t.attachmentsCount(items.length);
  return (
    <div class="attachment-bar">
      <Pressable class="attachment-bar-all" aria-label={`${count}. ${t.attachmentsView}`} onPress={onOpenAll}>
        <span class="attachment-bar-thumbs">
          {items.slice(0, mostThumbs).map((item) => (
            <Thumb key={item.id} item={item} files={files} />
          ))}
        </span>
        <span class="attachment-bar-count">{count}</span>
      </Pressable>
      <IconButton icon={down} iconSize={22} label={t.attachmentsExpand} onPress={onExpand} />
    </div>
  );
}

function Thumb({ item, files }: { readonly item: AttachmentItem; readonly files: FileStore }) {
  const { attachment, contentType } = item.message.value;
  const isPicture = CardAttachment.isPicture(attachment);
  return (
    <span class="attachment-bar-thumb">
      {isPicture ? (
        <AttachmentPicture attachment={attachment} files={files} side={30} />
      ) : (
        <Icon icon={icons[contentType] ?? file} size={16} />
      )}
      {attachment?.type === 'video' && <PlayMark size={20} />}
    </span>
  );
}
