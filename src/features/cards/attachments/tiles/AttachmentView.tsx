import { CardAttachment } from '#features/cards/core';
import type { FileStore } from '#platform';
import { FileTile } from './FileTile';
import { PictureTile } from './PictureTile';
import { PlaceTile } from './PlaceTile';
import { VoiceTile } from './VoiceTile';

interface AttachmentViewProps {
  readonly attachment: CardAttachment;
  /** What a screen reader calls a photo or video. */
  readonly label: string;
  readonly files: FileStore;
  /** Gets the element out of which the viewer or preview grows. Recordings play where they are. */
  readonly onOpen: (origin: HTMLElement) => void;
}

/** An attachment in a row or message, by its kind. Links are told by their texts. */
export function AttachmentView({ attachment, label, files, onOpen }: AttachmentViewProps) {
  if (CardAttachment.isPicture(attachment)) {
    return <PictureTile attachment={attachment} label={label} files={files} onOpen={onOpen} />;
  }
  if (attachment.type === 'voice') return <VoiceTile recording={attachment} files={files} />;
  if (attachment.type === 'location') return <PlaceTile place={attachment} onOpen={onOpen} />;
  if (attachment.type === 'file') return <FileTile file={attachment} onOpen={onOpen} />;
  attachment.type satisfies 'link'; // A new kind has to be shown here.
  return null;
}
