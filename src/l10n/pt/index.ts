export { portugueseTexts } from './portugueseTexts';
