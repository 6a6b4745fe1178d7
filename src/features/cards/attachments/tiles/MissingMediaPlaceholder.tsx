import './MissingMediaPlaceholder.css';
import download from 'icon:ic:outline-file-download';
import image from 'icon:ic:outline-image';
import video from 'icon:ic:outline-videocam';
import { useEffect } from 'preact/hooks';
import { fetchSeen, missingFileText, transferFiles, transferOf } from '#features/cards/sync';
import { ActivityIndicator, Icon } from '#ui_kit';

interface MissingMediaPlaceholderProps {
  readonly type: 'image' | 'video';
  readonly hash: string | null;
  /** Else it is here, but cannot be shown. */
  readonly isNotHere: boolean;
  readonly isSmall: boolean;
}

/** Stands where a photo or video would be, and keeps its place. A tap on the tile around it fetches the file. */
export function MissingMediaPlaceholder({ type, hash, isNotHere, isSmall }: MissingMediaPlaceholderProps) {
  const stage = isNotHere && hash ? transferOf([hash])?.stage : undefined;
  const isComing = stage === 'downloading';
  useEffect(() => {
    if (hash && isComing) fetchSeen(hash);
  }, [hash, isComing]);
  const canFetch = isNotHere && hash && transferFiles.value && !stage; // Else a badge tells how it stands.
  const icon = canFetch ? download : type === 'image' ? image : video;
  return (
    <span class="missing-media" data-failed={stage === 'downloadFailed'}>
      {isComing ? <ActivityIndicator /> : <Icon icon={icon} size={isSmall ? 16 : 28} />}
      {isNotHere && !isSmall && <span>{missingFileText(hash)}</span>}
    </span>
  );
}
