import './pictureLayers.css';
import { clampAppearanceFractionDefaultLow } from '#ui_kit/theme';
import {
  normalizeStickyIllustrationId,
  stickyBackgroundAssetPath,
  stickyIllustrationAnchor,
} from './stickyIllustrations';

interface StickyIllustrationLayerProps {
  readonly id: string | null;
  /** As stored; left out, the picture shows at full strength. */
  readonly opacity?: number | null;
}

/** A built-in picture that fills the box around it and lets touches through. */
export function StickyIllustrationLayer({ id, opacity }: StickyIllustrationLayerProps) {
  const known = normalizeStickyIllustrationId(id);
  if (!known) return null;
  return (
    <img
      class="picture-layer"
      src={stickyBackgroundAssetPath(known)}
      alt=""
      decoding="async"
      draggable={false}
      style={{
        objectPosition: `${stickyIllustrationAnchor(known)} bottom`,
        opacity: opacity === undefined ? 1 : clampAppearanceFractionDefaultLow(opacity),
      }}
    />
  );
}
