export { indonesianTexts } from './indonesianTexts';
