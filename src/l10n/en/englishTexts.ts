import { englishFirstTexts } from './firstTexts';
import { englishLaterTexts } from './laterTexts';

/** The source of every text: the keys, their arguments and the English wording. */
export const englishTexts = { ...englishFirstTexts, ...englishLaterTexts };
