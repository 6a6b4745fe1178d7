import type { CardChatSettings } from '#features/cards/core';
import type { FileStore } from '#platform';
import { StickyCustomImageLayer } from './StickyCustomImageLayer';
import { StickyIllustrationLayer } from './StickyIllustrationLayer';

interface StickyBackgroundLayerProps {
  readonly settings: CardChatSettings;
  readonly files: FileStore;
}

/** The picture behind a note, if it has one. Goes first into a positioned box that has the style of `cardGroundStyle`. */
export function StickyBackgroundLayer({ settings, files }: StickyBackgroundLayerProps) {
  const path = settings.stickyBackgroundImagePath;
  if (path) return <StickyCustomImageLayer path={path} opacity={settings.stickyBackgroundImageOpacity} files={files} />;
  return (
    <StickyIllustrationLayer
      id={settings.stickyBackgroundIllustrationKey}
      opacity={settings.stickyBackgroundIllustrationOpacity}
    />
  );
}
