export { simplifiedChineseTexts } from './simplifiedChineseTexts';
