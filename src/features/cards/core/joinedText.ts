/** Words in place of others; `start` and `end` count the words of the text that was changed. */
interface WordChange {
  readonly start: number;
  readonly end: number;
  readonly text: string;
}

/**
 * No letter is parted from its marks, and no emoji cut. Chinese and Japanese have no blanks between words. The browser's own
 * division into words takes minutes for a long text.
 */
const wordForm =
  /\s*(?:[\p{P}\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]\p{Gr_Ext}*|[^\s\p{P}\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]+)|\s+/gu;

/** With the blanks or empty lines before it. */
const sentenceForm = /\s*[^\n.!?…。！？।؟]*[.!?…。！？।؟]*/gu;

/** Beyond so many pairs of words, what differs counts as written anew. */
const mostPairs = 1_000_000;

/**
 * A text in which two wrote at once: what made `mine` of `before` is done to `theirs`. Null where both wrote other words
 * in the same place; then one of the two has to stand there as it is.
 */
export function joinedText(before: string, mine: string, theirs: string): string | null {
  if (mine === before) return theirs;
  if (theirs === before || theirs === mine) return mine;
  return joinedWords(withBlank(before), withBlank(mine), withBlank(theirs))?.trim() ?? null;
}

function joinedWords(before: string, mine: string, theirs: string): string | null {
  const words = wordsOf(before);
  if (words.length === 0) return null;
  const own = changesOf(words, wordsOf(mine)).map((change) => ({ ...change, turn: goesOn(words, change) ? 0 : 2 }));
  const others = changesOf(words, wordsOf(theirs)).map((change) => ({ ...change, turn: 1 }));
  const isSame = (a: WordChange, b: WordChange) => a.start === b.start && a.end === b.end && a.text === b.text;
  const isContested = (a: WordChange, b: WordChange) => a.start < b.end && b.start < a.end && (a.text || b.text);
  if (own.some((a) => others.some((b) => isContested(a, b) && !isSame(a, b)))) return null;
  const changes = [...own, ...others.filter((b) => !own.some((a) => isSame(a, b)))];
  let [joined, place] = ['', 0];
  for (const { start, end, text } of changes.sort((a, b) => a.start - b.start || a.end - b.end || a.turn - b.turn)) {
    joined += words.slice(place, start).join('') + text;
    place = Math.max(place, end);
  }
  return joined + words.slice(place).join('');
}

/**
 * What becomes of a stored text that somebody changes who knew it as `before`. Of a sentence that both wrote anew, the later
 * one stands.
 */
export function changedText(before: string | undefined, after: string, stored: string): string {
  if (!before) return after;
  const joinWords = (sentence: string, mine: string, theirs: string) =>
    joinedWords(sentence, mine, theirs) ?? (mine || theirs);
  return joinedText(before, after, stored) ?? joinedSentences(before, after, stored, joinWords);
}

/** The same where others stored a text without knowing of the change: it stands in each sentence that it was made in. */
export function restoredText(before: string, after: string, stored: string): string {
  if (!before) return after;
  return joinedSentences(before, after, stored, (sentence, mine, theirs) => (mine === sentence ? theirs : mine));
}

function joinedSentences(
  before: string,
  mine: string,
  theirs: string,
  joinOne: (sentence: string, mine: string, theirs: string) => string,
): string {
  const sentences = sentencesOf(withBlank(before));
  const [own, others] = [sentencesBecome(sentences, withBlank(mine)), sentencesBecome(sentences, withBlank(theirs))];
  const joined = [...sentences, ''].map((sentence, place) => {
    const [after = '', stored = ''] = [own.instead[place], others.instead[place]];
    const [added = '', addedByOthers = ''] = [own.added[place], others.added[place]];
    return addedByOthers + (added === addedByOthers ? '' : added) + joinOne(sentence, after, stored);
  });
  return joined.join('').trim();
}

/** What stands in place of each sentence now, and what was added before it. */
function sentencesBecome(sentences: readonly string[], text: string) {
  const [instead, added] = [[...sentences], sentences.map(() => '')];
  for (const { start, end, text: written } of changesOf(sentences, sentencesOf(text))) {
    const now = sentencesOf(written);
    for (let place = start; place < end; place++) instead[place] = now.shift() ?? '';
    added[end] = now.join('');
  }
  return { instead, added };
}

/** The same for a change that was made earlier, or is taken back: it gives way to what others wrote since. */
export function adaptedText(before: string, after: string, stored: string): string {
  return joinedText(before, after, stored) ?? stored;
}

/** Whether nothing is left in `now` of the words that made `written` of `before`. */
export function isWrittenAnew(before: string, written: string, now: string): boolean {
  const [known, left] = [new Set(wordsOf(withBlank(before))), new Set(wordsOf(withBlank(now)))];
  const added = wordsOf(withBlank(written)).filter((word) => !known.has(word));
  return added.length > 0 && !added.some((word) => left.has(word));
}

/** Who was in the middle of a sentence ends it first; otherwise what others added in the same place came earlier. */
function goesOn(words: readonly string[], { start, text }: WordChange): boolean {
  return /[\p{L}\p{M}\p{N},]$/u.test(words[start - 1] ?? '') && !/^\s*\n/.test(text);
}

/** Like all others, the first word has a blank before it: so it stays the same when something is added there. */
function withBlank(text: string): string {
  return !text || /^\s/.test(text) ? text : ` ${text}`;
}

function wordsOf(text: string): readonly string[] {
  return text.match(wordForm) ?? [];
}

function sentencesOf(text: string): string[] {
  return (text.match(sentenceForm) ?? []).filter(Boolean);
}

/** The fewest changes that make one text of another. */
function changesOf(from: readonly string[], to: readonly string[]): readonly WordChange[] {
  let first = 0;
  while (first < from.length && from[first] === to[first]) first++;
  let same = 0;
  while (same < Math.min(from.length, to.length) - first && from.at(-1 - same) === to.at(-1 - same)) same++;
  const [old, written] = [from.slice(first, from.length - same), to.slice(first, to.length - same)];
  const kept = old.length * written.length > mostPairs ? [] : commonPlaces(old, written);
  const changes: WordChange[] = [];
  let [start, next] = [0, 0];
  for (const [end, nextKept] of [...kept, [old.length, written.length] as const]) {
    const added = written.slice(next, nextKept);
    if (end > start || added.length > 0) changes.push(lastPlaceOf(from, first + start, first + end, added));
    [start, next] = [end + 1, nextKept + 1];
  }
  return changes;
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

/** Where the most words stand that two texts have in common, in the same order. */
function commonPlaces(a: readonly string[], b: readonly string[]): readonly (readonly [number, number])[] {
  const width = b.length + 1;
  const counts = new Uint16Array((a.length + 1) * width); // Of the words in common from two places on.
  const countFrom = (place: number, other: number) => counts[place * width + other] ?? 0;
  for (let place = a.length - 1; place >= 0; place--) {
    for (let other = b.length - 1; other >= 0; other--) {
      const isCommon = a[place] === b[other];
      const without = Math.max(countFrom(place + 1, other), countFrom(place, other + 1));
      counts[place * width + other] = isCommon ? countFrom(place + 1, other + 1) + 1 : without;
    }
  }
  const places: [number, number][] = [];
  for (let [place, other] = [0, 0]; place < a.length && other < b.length; ) {
    if (a[place] === b[other]) places.push([place++, other++]);
    else if (countFrom(place + 1, other) >= countFrom(place, other + 1)) place++;
    else other++;
  }
  return places;
}
