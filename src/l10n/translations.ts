import { englishFirstTexts } from '#l10n/en';
import type { AppLocale } from './AppLocale';
import type { Texts } from './Texts';

/** Each language is a file of its own, loaded when it is needed. */
const tables = {
  ar: async () => (await import('#l10n/ar')).arabicTexts,
  de: async () => (await import('#l10n/de')).germanTexts,
  en: async () => englishFirstTexts,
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
} satisfies Record<Exclude<AppLocale, 'zh-Hans'> | 'zh', () => Promise<Partial<Texts>>>;

/** By the tag of a language, with its script or region where that matters. */
export const translations: Readonly<Record<string, () => Promise<Partial<Texts>>>> = tables;
