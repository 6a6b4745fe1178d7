/** Besides what Unicode calls a pictograph: flags, keycaps, and the older signs and dingbats. */
const emojiPart = /\p{Extended_Pictographic}|\p{Regional_Indicator}|[\u20e3\ufe0f\u2600-\u27bf\u2b00-\u2bff]/u;

/** The first emoji of what was typed or pasted; empty when there is none. */
export function firstEmojiCluster(text: string): string {
  const clusters = [...new Intl.Segmenter().segment(text)];
  return clusters.find(({ segment }) => emojiPart.test(segment))?.segment ?? '';
}
