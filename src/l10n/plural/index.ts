export { pluralIn } from './pluralIn';
