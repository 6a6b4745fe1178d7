export { germanTexts } from './germanTexts';
