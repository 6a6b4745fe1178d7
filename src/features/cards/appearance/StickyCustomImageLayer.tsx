import './pictureLayers.css';
import type { FileStore } from '#platform';
import { clampAppearanceFractionDefaultHigh } from '#ui_kit/theme';
import { usePictureUrl } from './usePictureUrl';

interface StickyCustomImageLayerProps {
  /** As stored with the card. */
  readonly path: string | null;
  /** As stored; left out, the picture shows at full strength. */
  readonly opacity?: number | null;
  readonly files: FileStore;
}

/** The user's own picture, filling the box around it; nothing while its file is not on this device. */
export function StickyCustomImageLayer({ path, opacity, files }: StickyCustomImageLayerProps) {
  const url = usePictureUrl(files, path);
  if (!url) return null;
  return (
    <img
      class="picture-layer"
      src={url}
      alt=""
      decoding="async"
      draggable={false}
      style={{ opacity: opacity === undefined ? 1 : clampAppearanceFractionDefaultHigh(opacity) }}
    />
  );
}
