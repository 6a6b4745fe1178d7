import type { AppLocale } from './AppLocale';

/** What the user can choose, in the order of the language list. The texts are the stored form. */
export const appLocalePreferences = [
  'system',
  'zh-Hans',
  'zh-Hant',
  'en',
  'es',
  'pt-BR',
  'hi',
  'ar',
  'id',
  'ja',
  'ko',
  'fr',
  'de',
  'vi',
] as const satisfies readonly ('system' | AppLocale)[];

export type AppLocalePreference = (typeof appLocalePreferences)[number];

const olderForms: Readonly<Record<string, AppLocalePreference>> = { zh: 'zh-Hans', pt_BR: 'pt-BR', in: 'id' };

export const AppLocalePreference = {
  /** An unknown text means that the device decides. */
  fromStored(stored: string | null): AppLocalePreference {
    const text = stored ?? 'system';
    return appLocalePreferences.find((preference) => preference === text) ?? olderForms[text] ?? 'system';
  },
};
