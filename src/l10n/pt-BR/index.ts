export { brazilianPortugueseTexts } from './brazilianPortugueseTexts';
