export { CardIcon, prepareCardIcon } from './CardIcon';
export type { CustomEmojis } from './CustomEmojis';
export { pickCardIcon } from './pickCardIcon';
