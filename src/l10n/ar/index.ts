export { arabicTexts } from './arabicTexts';
