import './CardPageBackground.css';
import type { FileStore } from '#platform';
import { cssColor } from '#ui_kit/theme';
import { stickyIllustrationTintColor } from './cardTints';
import { StickyCustomImageLayer } from './StickyCustomImageLayer';
import { StickyIllustrationLayer } from './StickyIllustrationLayer';
import { builtinBackgroundIdOf } from './stickyIllustrations';

interface CardPageBackgroundProps {
  /** As stored: a built-in picture or the path of a file. */
  readonly reference: string | null;
  /** 0xAARRGGBB; shows when there is no picture. */
  readonly colorValue: number | null;
  readonly files: FileStore;
}

/** What lies behind a conversation. */
export function CardPageBackground({ reference, colorValue, files }: CardPageBackgroundProps) {
  const id = builtinBackgroundIdOf(reference);
  const background = stickyIllustrationTintColor(id) ?? (colorValue === null ? undefined : cssColor(colorValue));
  return (
    <div class="card-page-background" style={background && { background }}>
      {id ? (
        <StickyIllustrationLayer id={id} variant="page" opacity={null} />
      ) : (
        <StickyCustomImageLayer path={reference} variant="page" files={files} />
      )}
    </div>
  );
}
