import type { englishFirstTexts, englishTexts, unusedTexts } from '#l10n/en';

/** All that a language can have. */
export type Texts = ShownTexts & typeof unusedTexts;

/** Every text the user reads, in one language. */
export type ShownTexts = typeof englishTexts;

/** Those that are there from the start. */
export type FirstTexts = typeof englishFirstTexts;
