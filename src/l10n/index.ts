export type { AppLocale } from './AppLocale';
export { AppLocaleController } from './AppLocaleController';
export { AppLocalePreference, appLocalePreferences } from './AppLocalePreference';
export { resolveAppLocaleFromDeviceLocales } from './resolveAppLocaleFromDeviceLocales';
export { showLocale, shownLocale, texts } from './shownTexts';
export type { Texts } from './Texts';
