export type { StarterGuideTexts } from './englishStarterTexts';
export { starterGuideTextsFor } from './starterGuideTextsFor';
