import { type CardChatSettings, normalizeCardColorIndex } from '#features/cards/core';
import { normalizeStickyIllustrationId } from './stickyIllustrations';

// Colours as style sheets write them. They follow the palette and the theme by themselves.

/** The full colour of a card: swatches, badges. A card without one has the colour of the surface. */
export function cardPaletteColor(colorValue: number): string {
  return `var(--color-card-${normalizeCardColorIndex(colorValue)})`;
}

/** The same as a ground for text. */
export function cardTintForColorValue(colorValue: number): string {
  return `var(--color-card-tint-${normalizeCardColorIndex(colorValue)})`;
}

/** The ground that belongs to a built-in picture; null when the id names none. */
export function stickyIllustrationTintColor(id: string | null): string | null {
  const known = normalizeStickyIllustrationId(id);
  return known && `var(--color-illustration-${known})`;
}

interface NoteGround {
  readonly colorValue: number;
  readonly chatSettings: Pick<CardChatSettings, 'stickyBackgroundIllustrationKey'>;
}

/** Ground and text colours of whatever stands for a note, as its `style`. Text inside takes the usual text colours. */
export function cardGroundStyle({ colorValue, chatSettings }: NoteGround) {
  const illustrationTint = stickyIllustrationTintColor(chatSettings.stickyBackgroundIllustrationKey);
  if (!illustrationTint) return { background: cardTintForColorValue(colorValue) };
  return { background: illustrationTint, '--color-on-surface-variant': 'var(--color-on-illustration-variant)' };
}
