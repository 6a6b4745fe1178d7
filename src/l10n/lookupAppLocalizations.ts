import { englishFirstTexts } from '#l10n/en';
import { canonicalLocale } from './canonicalLocale';
import type { FirstTexts } from './Texts';
import { translations } from './translations';

/** Loads the texts for a locale. What its language has not translated is English. */
export async function lookupAppLocalizations(locale: string): Promise<FirstTexts> {
  const { language = '', script, region } = canonicalLocale(locale) ?? {};
  const table =
    translations[`${language}-${script}`] ?? translations[`${language}-${region}`] ?? translations[language];
  if (!table) {
    throw new Error(
      `AppLocalizations.delegate failed to load unsupported locale "${locale}". Please report this with the locale.`,
    );
  }
  return { ...englishFirstTexts, ...(await table()) };
}
