export { japaneseTexts } from './japaneseTexts';
