/** A language that the app can be shown in, as its BCP 47 tag. */
export type AppLocale =
  'ar' | 'de' | 'en' | 'es' | 'fr' | 'hi' | 'id' | 'ja' | 'ko' | 'pt' | 'pt-BR' | 'vi' | 'zh-Hans' | 'zh-Hant';
