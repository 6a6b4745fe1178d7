import './PlayMark.css';
import play from 'icon:ic:round-play-arrow';
import { Icon } from '#ui_kit';

/** Lies in the middle of a video's picture. */
export function PlayMark({ size }: { readonly size: number }) {
  return (
    <span class="play-mark" style={{ '--play-mark': `${size}px` }}>
      <Icon icon={play} size={size * 0.62} />
    </span>
  );
}
