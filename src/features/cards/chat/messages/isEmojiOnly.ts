const pictures = /^(?:\p{Extended_Pictographic}|\p{Regional_Indicator}|\p{Emoji_Modifier}|[\u200d\ufe0f\s])+$/u;
const mostLarge = 6;

/** A few emoji and nothing else; they are shown large. */
export function isEmojiOnly(text: string): boolean {
  if (text.length > 60 || !pictures.test(text)) return false;
  return [...new Intl.Segmenter().segment(text.replaceAll(/\s/g, ''))].length <= mostLarge;
}
