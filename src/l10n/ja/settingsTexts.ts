import type { Texts } from '#l10n';

export const settingsTexts: Partial<Texts> = {
  languageIndonesian: 'Bahasa Indonesia',
  languageArabic: 'العربية',
  languageHindi: 'हिन्दी',
  languagePortugueseBrazil: 'Português (Brasil)',
  languageSpanish: 'Español',
  languageEnglish: 'English',
  languageTraditionalChinese: '繁體中文',
  languageSimplifiedChinese: '简体中文',
  languageJapanese: '日本語',
  languageVietnamese: 'Tiếng Việt',
  languageGerman: 'Deutsch',
  languageFrench: 'Français',
  languageKorean: '한국어',
  appPressBackAgainToExit: (appName) => `${appName} を終了するには、もう一度戻るボタンを押してください`,
};
