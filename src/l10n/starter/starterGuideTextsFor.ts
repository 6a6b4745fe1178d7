import { chineseStarterTexts } from './chineseStarterTexts';
import { englishStarterTexts, type StarterGuideTexts } from './englishStarterTexts';

/** Chinese for every Chinese locale, English for all others. */
export function starterGuideTextsFor(localeName: string): StarterGuideTexts {
  return localeName.startsWith('zh') ? chineseStarterTexts : englishStarterTexts;
}
