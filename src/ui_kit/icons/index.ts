export { CardIcon } from './CardIcon';
export { cardIconEmoji, emojiIconKey, isAutoIconKey, isEmojiIconKey } from './cardIconKeys';
export { firstEmojiCluster } from './firstEmojiCluster';
export { pickCardIcon } from './pickCardIcon';
