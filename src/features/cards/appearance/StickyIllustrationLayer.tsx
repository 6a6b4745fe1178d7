import { clampAppearanceFractionDefaultLow } from '#ui_kit/theme';
import { PictureLayer } from './PictureLayer';
import type { PictureVariant } from './PictureVariant';
import {
  normalizeStickyIllustrationId,
  stickyBackgroundAssetPath,
  stickyBackgroundWideAssetPath,
  stickyIllustrationAnchor,
} from './stickyIllustrations';

interface StickyIllustrationLayerProps {
  readonly id: string | null;
  readonly variant: PictureVariant;
  /** As stored; left out, the picture shows at full strength. */
  readonly opacity?: number | null;
}

/** A built-in picture behind texts. */
export function StickyIllustrationLayer({ id, variant, opacity }: StickyIllustrationLayerProps) {
  const known = normalizeStickyIllustrationId(id);
  if (!known) return null;
  return (
    <PictureLayer
      src={stickyBackgroundAssetPath(known, variant)}
      wideSrc={variant === 'page' ? stickyBackgroundWideAssetPath(known) : undefined}
      style={{
        objectPosition: `${stickyIllustrationAnchor(known)} bottom`,
        opacity: opacity === undefined ? 1 : clampAppearanceFractionDefaultLow(opacity),
      }}
    />
  );
}
