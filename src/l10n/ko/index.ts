export { koreanTexts } from './koreanTexts';
