export { englishTexts } from './englishTexts';
export { englishFirstTexts } from './firstTexts';
export { englishLaterTexts } from './laterTexts';
export { unusedTexts } from './unusedTexts';
