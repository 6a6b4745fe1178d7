import { type AppLocale, appLocales } from './AppLocale';
import { canonicalLocale } from './canonicalLocale';

const traditionalRegions: readonly (string | undefined)[] = ['TW', 'HK', 'MO'];

/** The first of the device's preferred languages that the app speaks; Simplified Chinese when it speaks none. */
export function resolveAppLocaleFromDeviceLocales(deviceLocales: readonly string[]): AppLocale {
  for (const tag of deviceLocales) {
    const locale = canonicalLocale(tag);
    if (locale?.language === 'zh') {
      return locale.script === 'Hant' || traditionalRegions.includes(locale.region) ? 'zh-Hant' : 'zh-Hans';
    }
    if (locale?.language === 'pt') return 'pt-BR';
    const match = appLocales.find((language) => language === locale?.language);
    if (match) return match;
  }
  return 'zh-Hans';
}
