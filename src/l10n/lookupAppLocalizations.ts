import { englishTexts } from '#l10n/en';
import type { AppLocale } from './AppLocale';
import type { Texts } from './Texts';

const translations: Partial<Record<AppLocale, () => Promise<Partial<Texts>>>> = {};

/** Loads the texts of a language. What it has not translated is English. */
export async function lookupAppLocalizations(locale: AppLocale): Promise<Texts> {
  return { ...englishTexts, ...(await translations[locale]?.()) };
}
