import './MissingMediaPlaceholder.css';
import image from 'icon:ic:outline-image';
import video from 'icon:ic:outline-videocam';
import { missingFileText } from '#features/cards/sync';
import { Icon } from '#ui_kit';

interface MissingMediaPlaceholderProps {
  readonly type: 'image' | 'video';
  readonly hash: string | null;
  /** Else it is here, but cannot be shown. */
  readonly isNotHere: boolean;
  readonly isSmall: boolean;
}

/** Stands where a photo or video would be, and keeps its place. */
export function MissingMediaPlaceholder({ type, hash, isNotHere, isSmall }: MissingMediaPlaceholderProps) {
  return (
    <span class="missing-media">
      <Icon icon={type === 'image' ? image : video} size={isSmall ? 16 : 28} />
      {isNotHere && !isSmall && <span>{missingFileText(hash)}</span>}
    </span>
  );
}
