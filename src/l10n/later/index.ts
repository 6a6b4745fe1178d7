export { allTexts } from './allTexts';
