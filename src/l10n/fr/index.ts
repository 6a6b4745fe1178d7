export { frenchTexts } from './frenchTexts';
