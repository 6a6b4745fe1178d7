export { CardIcon } from './CardIcon';
export type { CustomEmojis } from './CustomEmojis';
export { pickCardIcon } from './pickCardIcon';
