import { diffIndices } from 'node-diff3';

/** A text in place of some words, counted, or between two of them. */
interface WordChange {
  readonly start: number;
  readonly end: number;
  readonly text: string;
}

/** Chinese and Japanese have no blanks between words. The browser's own division into words takes minutes for a long text. */
const single = String.raw`\p{P}\p{sc=Han}\p{sc=Hira}\p{sc=Kana}`;

/**
 * With the blanks before it. No letter is parted from its marks, no emoji cut, and no number or time: of 12:30 and 13:15, two
 * would make a time that neither wrote.
 */
const wordForm = new RegExp(
  String.raw`\s*(?:[${single}]\p{Gr_Ext}*|[^\s${single}]+(?:\p{P}+[^\s${single}]+)*)|\s+`,
  'gu',
);

export function wordsOf(text: string): string[] {
  return text.match(wordForm) ?? [];
}

/** What two made of one sentence at once: the words of both, or the later one where both wrote others in the same place. */
export function joinedSentence(before: string, mine: string, theirs: string, later: 'mine' | 'theirs'): string {
  const [old, own, others] = [parted(before), parted(mine), parted(theirs)];
  const blank = own.blank === old.blank ? others.blank : own.blank;
  if (own.text === old.text || own.text === others.text) return others.text && blank + others.text;
  if (others.text === old.text) return own.text && blank + own.text;
  if (!own.text || !others.text) return mine || theirs; // Words win over their removal.
  // Like all others, the first word has a blank before it: so it stays the same when something is added there.
  const words = wordsOf(` ${old.text}`);
  const ownChanges = changesOf(words, wordsOf(` ${own.text}`));
  const othersChanges = changesOf(words, wordsOf(` ${others.text}`));
  if (ownChanges.some((change) => othersChanges.some((other) => isContested(change, other)))) {
    return blank + (later === 'mine' ? own.text : others.text);
  }
  const onlyOthers = othersChanges.filter((change) => !ownChanges.some((other) => isIn(change, other)));
  const onlyOwn = ownChanges.filter((change) => !onlyOthers.some((other) => isIn(change, other)));
  // Who was in the middle of a sentence ends it first; otherwise what others added in the same place came earlier.
  const turnOf = (change: WordChange) => (onlyOthers.includes(change) ? 0 : goesOn(words, change) ? -1 : 1);
  const changes = [...onlyOwn, ...onlyOthers].sort(
    (a, b) => a.start - b.start || a.end - b.end || turnOf(a) - turnOf(b),
  );
  let [place, text] = [0, ''];
  for (const change of changes) {
    text += words.slice(place, change.start).join('') + change.text;
    place = Math.max(place, change.end);
  }
  return blank + (text + words.slice(place).join('')).trimStart();
}

function parted(sentence: string) {
  const text = sentence.trimStart();
  return { blank: sentence.slice(0, sentence.length - text.length), text };
}

function isContested(a: WordChange, b: WordChange): boolean {
  return a.start < b.end && b.start < a.end && Boolean(a.text || b.text) && !isIn(a, b) && !isIn(b, a);
}

function isIn(change: WordChange, other: WordChange): boolean {
  return change.start === other.start && change.end === other.end && hasAllOf(other.text, change.text);
}

/** Both wrote the same, and the first maybe went on. */
function hasAllOf(text: string, other: string): boolean {
  return text.startsWith(other) && !/^[\p{L}\p{M}\p{N}]/u.test(text.slice(other.length));
}

function goesOn(words: readonly string[], { start, text }: WordChange): boolean {
  return /[\p{L}\p{M}\p{N},]$/u.test(words[start - 1] ?? '') && !/^\s*\n/.test(text);
}

/** A full stop is the same one only behind the same word. */
function behindWords(words: readonly string[]): readonly string[] {
  return words.map((word, place) => (/^\p{P}/u.test(word) ? `${words[place - 1]}${word}` : word));
}

/** The fewest changes that make one text of another. */
function changesOf(from: readonly string[], to: readonly string[]): readonly WordChange[] {
  return diffIndices(behindWords(from), behindWords(to)).map(({ buffer1: [start, length], buffer2: [at, count] }) =>
    lastPlaceOf(from, start, start + length, to.slice(at, at + count)),
  );
}

/**
 * What was added to "One." can be " Two." as well as ". Two". It is always taken for the first, so that it keeps apart from
 * what others added or took out there.
 */
function lastPlaceOf(words: readonly string[], start: number, end: number, added: string[]): WordChange {
  const isOnlyAdded = end === start;
  while (end < words.length && (isOnlyAdded || added.length === 0)) {
    if ((isOnlyAdded ? added[0] : words[start]) !== words[end]) break;
    added.push(...added.splice(0, 1));
    [start, end] = [start + 1, end + 1];
  }
  return { start, end, text: added.join('') };
}
