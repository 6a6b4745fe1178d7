import type { CardChatSettings } from '#features/cards/core';
import type { FileStore } from '#platform';
import type { PictureVariant } from './PictureVariant';
import { StickyCustomImageLayer } from './StickyCustomImageLayer';
import { StickyIllustrationLayer } from './StickyIllustrationLayer';

interface StickyBackgroundLayerProps {
  readonly settings: Pick<
    CardChatSettings,
    | 'stickyBackgroundIllustrationKey'
    | 'stickyBackgroundIllustrationOpacity'
    | 'stickyBackgroundImagePath'
    | 'stickyBackgroundImageOpacity'
  >;
  readonly variant: PictureVariant;
  readonly files: FileStore;
}

/** The picture behind a note, if it has one. Goes first into a positioned box that has the style of `cardGroundStyle`. */
export function StickyBackgroundLayer({ settings, variant, files }: StickyBackgroundLayerProps) {
  const path = settings.stickyBackgroundImagePath;
  if (path) {
    const opacity = settings.stickyBackgroundImageOpacity;
    return <StickyCustomImageLayer path={path} variant={variant} opacity={opacity} files={files} />;
  }
  return (
    <StickyIllustrationLayer
      id={settings.stickyBackgroundIllustrationKey}
      variant={variant}
      opacity={settings.stickyBackgroundIllustrationOpacity}
    />
  );
}
