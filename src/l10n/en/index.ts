export { englishTexts } from './englishTexts';
