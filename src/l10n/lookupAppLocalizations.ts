import { englishTexts } from '#l10n/en';
import { canonicalLocale } from './canonicalLocale';
import type { Texts } from './Texts';

const tables: Readonly<Record<string, () => Promise<Partial<Texts>>>> = {
  ar: async () => (await import('#l10n/ar')).arabicTexts,
  de: async () => (await import('#l10n/de')).germanTexts,
  en: async () => englishTexts,
  es: async () => (await import('#l10n/es')).spanishTexts,
  fr: async () => (await import('#l10n/fr')).frenchTexts,
  hi: async () => (await import('#l10n/hi')).hindiTexts,
  id: async () => (await import('#l10n/id')).indonesianTexts,
  ja: async () => (await import('#l10n/ja')).japaneseTexts,
  ko: async () => (await import('#l10n/ko')).koreanTexts,
  pt: async () => (await import('#l10n/pt')).portugueseTexts,
  'pt-BR': async () => (await import('#l10n/pt-BR')).brazilianPortugueseTexts,
  vi: async () => (await import('#l10n/vi')).vietnameseTexts,
  zh: async () => (await import('#l10n/zh-Hans')).simplifiedChineseTexts,
  'zh-Hant': async () => (await import('#l10n/zh-Hant')).traditionalChineseTexts,
};

/** Loads the texts for a locale. What its language has not translated is English. */
export async function lookupAppLocalizations(locale: string): Promise<Texts> {
  const { language = '', script, region } = canonicalLocale(locale) ?? {};
  const table = tables[`${language}-${script}`] ?? tables[`${language}-${region}`] ?? tables[language];
  if (!table) {
    throw new Error(
      `AppLocalizations.delegate failed to load unsupported locale "${locale}". Please report this with the locale.`,
    );
  }
  return { ...englishTexts, ...(await table()) };
}
