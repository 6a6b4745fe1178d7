import { canonicalLocale } from './canonicalLocale';

const languages = ['ar', 'de', 'en', 'es', 'fr', 'hi', 'id', 'ja', 'ko', 'pt', 'vi', 'zh'];

/** The plain language that serves a single locale, without a look at the user's choice or other languages. */
export function resolveSupportedLocale(locale: string): string {
  const language = canonicalLocale(locale)?.language;
  return languages.find((supported) => supported === language) ?? 'ar';
}
