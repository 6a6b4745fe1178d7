/** The languages that the app can be shown in, as their BCP 47 tags. */
export const appLocales = [
  'ar',
  'de',
  'en',
  'es',
  'fr',
  'hi',
  'id',
  'ja',
  'ko',
  'pt',
  'pt-BR',
  'vi',
  'zh-Hans',
  'zh-Hant',
] as const;

export type AppLocale = (typeof appLocales)[number];
