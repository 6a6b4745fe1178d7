export { hindiTexts } from './hindiTexts';
