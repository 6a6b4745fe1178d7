import type { AppLocalePreference, ShownTexts } from '#l10n';
import { allTexts } from '#l10n/later';

const nameKeys = {
  system: 'followSystem',
  'zh-Hans': 'languageSimplifiedChinese',
  'zh-Hant': 'languageTraditionalChinese',
  en: 'languageEnglish',
  es: 'languageSpanish',
  'pt-BR': 'languagePortugueseBrazil',
  hi: 'languageHindi',
  ar: 'languageArabic',
  id: 'languageIndonesian',
  ja: 'languageJapanese',
  ko: 'languageKorean',
  fr: 'languageFrench',
  de: 'languageGerman',
  vi: 'languageVietnamese',
} as const satisfies Record<AppLocalePreference, keyof ShownTexts>;

/** Each language in its own words, so that people find theirs whatever is shown. */
export function localePreferenceName(preference: AppLocalePreference): string {
  return allTexts.value[nameKeys[preference]];
}
