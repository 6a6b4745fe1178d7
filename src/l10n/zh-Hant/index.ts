export { traditionalChineseTexts } from './traditionalChineseTexts';
