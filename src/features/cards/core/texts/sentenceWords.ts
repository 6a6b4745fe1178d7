/** These have no blanks between words. */
const unspaced = String.raw`\p{sc=Han}\p{sc=Hira}\p{sc=Kana}ー\p{sc=Thai}\p{sc=Laoo}\p{sc=Khmr}\p{sc=Mymr}`;
const letter = String.raw`[^\s\p{P}${unspaced}]`;
const word = String.raw`${letter}+(?:\p{P}+${letter}+)*`;
/** Between the groups of a number, or between hours and minutes, day and month: "+49 (30) 12 34", "3点30分". */
const betweenDigits = String.raw`(?<=\p{Nd})(?:[^\S\n]?[()/:–-]*[^\S\n]?|[${unspaced}])(?=\p{Nd})`;
/** The browser takes minutes to divide a long text into words, and no time for its pieces. */
const unspacedWords = String.raw`[${unspaced}][${unspaced}\p{M}]{0,300}\p{M}*`;

/**
 * With the blanks before it. No letter is parted from its marks, no emoji cut, and no number, time or code: of 12:30 and 13:15,
 * two would make a time that neither wrote.
 */
const wordForm = new RegExp(
  String.raw`\s*(?:${word}(?:${betweenDigits}${word})*(?:(?<=\p{Nd})[!#%&*?@_-]+)?|${unspacedWords}|\p{P}\p{Gr_Ext}*)|\s+`,
  'gu',
);
const unspacedForm = new RegExp(String.raw`^\s*[${unspaced}]`, 'u');
const beginsInWord = new RegExp(`^${letter}`, 'u');
const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' });

/** Whether it begins with a word that needs none before it. */
export function needsNoBlank(text: string): boolean {
  return unspacedForm.test(text);
}

export function wordsOf(text: string): readonly string[] {
  return (text.match(wordForm) ?? []).flatMap((found) => {
    if (!needsNoBlank(found)) return found;
    const { blank, text } = parted(found);
    return Array.from(segmenter.segment(text), ({ segment, index }) => (index === 0 ? blank + segment : segment));
  });
}

/** Words of two that met there are not to become one: "1234" and "5678" would make a code that neither wrote. */
export function putTogether(parts: readonly string[]): string {
  const texts = parts.filter(Boolean);
  const isOneWord = (place: number) =>
    beginsInWord.test(texts[place - 1]?.at(-1) ?? '') && beginsInWord.test(texts[place] ?? '');
  return texts.map((text, place) => (isOneWord(place) ? ` ${text}` : text)).join('');
}

/** By which two sentences can be known as one: its words without marks, or the letters of those that have no blanks between. */
export function featuresOf(sentence: string): readonly string[] {
  return (sentence.match(wordForm) ?? [])
    .map((found) => found.trim().toLowerCase())
    .flatMap((found) => (needsNoBlank(found) ? [...found] : found))
    .filter((found) => !/^\p{P}*$/u.test(found));
}

/** Somebody who is writing may have paused behind a blank. */
export function parted(sentence: string) {
  const text = sentence.trimStart();
  return { blank: sentence.slice(0, sentence.length - text.length), text: text.trimEnd() };
}

/** Whether a text begins with another one, which ends there. */
export function hasAllOf(text: string, other: string): boolean {
  return text.startsWith(other) && !/^[\p{L}\p{M}\p{N}]/u.test(text.slice(other.length));
}
