import type { englishFirstTexts, englishTexts } from '#l10n/en';

/** Every text the user reads, in one language. */
export type Texts = typeof englishTexts;

/** Those that are there from the start. */
export type FirstTexts = typeof englishFirstTexts;
