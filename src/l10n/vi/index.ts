export { vietnameseTexts } from './vietnameseTexts';
