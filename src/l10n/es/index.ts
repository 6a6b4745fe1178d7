export { spanishTexts } from './spanishTexts';
