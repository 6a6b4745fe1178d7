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
  widgetPriorityQuadrantTitle: '优先级',
  widgetHomeScreen: '桌面快捷小组件',
  ratingPromptTitle: '喜欢 Corvelin科维 吗？',
  settingsLoading: '加载中',
  settingsAppLockOnWith: (method) => `已开启 · ${method}`,
  settingsRateAndReview: '鼓励与好评',
  appPressBackAgainToExit: (appName) => `再按一次返回退出${appName}`,
};
