import { type CardChatSettings, normalizeCardColorIndex } from '#features/cards/core';
import { pictureScheme } from './pictureScheme';
import { normalizeStickyIllustrationId } from './stickyIllustrations';

// Colours as style sheets write them. They follow the palette and the theme by themselves.

/** The full colour of a card: swatches, badges. A card without one has the colour of the surface. */
export function cardPaletteColor(colorValue: number): string {
  return `var(--color-card-${normalizeCardColorIndex(colorValue)})`;
}

/** The same as a ground for text. */
function cardTintForColorValue(colorValue: number): string {
  return `var(--color-card-tint-${normalizeCardColorIndex(colorValue)})`;
}

/** The ground that belongs to a built-in picture; null when the id names none. */
export function stickyIllustrationTintColor(id: string | null): string | null {
  const known = normalizeStickyIllustrationId(id);
  return known && `var(--color-illustration-${known})`;
}

interface NoteGround {
  readonly colorValue: number;
  readonly chatSettings: Pick<CardChatSettings, 'stickyBackgroundIllustrationKey' | 'stickyBackgroundImagePath'>;
}

/** Ground and text colours of whatever stands for a note, as its `style`. Text inside takes the usual text colours. */
export function cardGroundStyle({ colorValue, chatSettings }: NoteGround) {
  const illustrationTint = stickyIllustrationTintColor(chatSettings.stickyBackgroundIllustrationKey);
  const ground = cardTintForColorValue(colorValue);
  const ownPicture = chatSettings.stickyBackgroundImagePath;
  if (ownPicture) {
    return {
      background: ground,
      colorScheme: pictureScheme(ownPicture),
      color: 'var(--color-on-surface)',
      '--color-on-surface-variant': 'var(--color-on-surface)',
      '--color-primary-text': 'var(--color-on-surface)',
      // Few pictures are dark or light all over, so the letters bring some ground along.
      textShadow: `0 0 3px ${ground}, 0 0 9px ${ground}`,
    };
  }
  if (!illustrationTint) return { background: ground };
  return {
    background: illustrationTint,
    '--ground': illustrationTint,
    '--color-on-surface-variant': 'var(--color-on-illustration-variant)',
    '--color-primary-text': 'var(--color-on-illustration-variant)',
  };
}
