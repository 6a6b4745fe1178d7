export { CardIcon } from './CardIcon';
export type { CustomEmojis } from './CustomEmojis';
export { cardIconEmoji, emojiIconKey, isAutoIconKey, isEmojiIconKey } from './cardIconKeys';
export { firstEmojiCluster } from './firstEmojiCluster';
export { pickCardIcon } from './pickCardIcon';
