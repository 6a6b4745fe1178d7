const emojiPrefix = 'emoji:';

/** No icon was chosen; whoever shows the card takes its usual one. */
export function isAutoIconKey(key: string): boolean {
  return ['', 'auto'].includes(key.trim());
}

export function isEmojiIconKey(key: string): boolean {
  return cardIconEmoji(key) !== '';
}

/** The form in which a card stores an emoji as its icon. */
export function emojiIconKey(emoji: string): string {
  return emojiPrefix + emoji;
}

/** The emoji of such a key; empty for every other key. */
export function cardIconEmoji(key: string): string {
  const trimmed = key.trim();
  return trimmed.startsWith(emojiPrefix) ? trimmed.slice(emojiPrefix.length) : '';
}
