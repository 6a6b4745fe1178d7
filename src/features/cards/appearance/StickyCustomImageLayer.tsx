import type { FileStore } from '#platform';
import { clampAppearanceFractionDefaultHigh } from '#ui_kit/theme';
import { PictureLayer } from './PictureLayer';
import type { PictureVariant } from './PictureVariant';
import { usePictureUrl } from './usePictureUrl';

interface StickyCustomImageLayerProps {
  /** As stored with the card. */
  readonly path: string | null;
  readonly variant: PictureVariant;
  /** As stored; left out, the picture shows at full strength. */
  readonly opacity?: number | null;
  readonly files: FileStore;
}

/** The user's own picture behind texts; nothing while its file is not on this device. */
export function StickyCustomImageLayer({ path, variant, opacity, files }: StickyCustomImageLayerProps) {
  const url = usePictureUrl(files, path, variant);
  if (!url) return null;
  return (
    <PictureLayer
      src={url}
      path={path}
      isSmall={variant === 'card'}
      style={{ opacity: opacity === undefined ? 1 : clampAppearanceFractionDefaultHigh(opacity) }}
    />
  );
}
