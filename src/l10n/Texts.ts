import type { englishTexts } from '#l10n/en';

/** Every text the user reads, in one language. */
export type Texts = typeof englishTexts;
