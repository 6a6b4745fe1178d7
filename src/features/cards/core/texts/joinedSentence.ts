import { diffIndices } from 'node-diff3';
import { hasAllOf, needsNoBlank, parted, putTogether, wordsOf } from './sentenceWords';

/** A text in place of some words, counted, or between two of them. */
interface WordChange {
  readonly start: number;
  readonly end: number;
  readonly text: string;
}

type Changes = readonly WordChange[];

/** What two made of one sentence at once: the words of both, or the later one where both wrote others in the same place. */
export function joinedSentence(before: string, mine: string, theirs: string, later: 'mine' | 'theirs'): string {
  const [old, own, others] = [parted(before), parted(mine), parted(theirs)];
  const blank = own.blank === old.blank ? others.blank : own.blank;
  if (own.text === old.text || own.text === others.text) return others.text && blank + others.text;
  if (others.text === old.text) return own.text && blank + own.text;
  if (!own.text || !others.text) return own.text ? mine : theirs; // Words win over their removal.
  // The first word has a blank before it if others have: so it stays the same when something is added there.
  const first = needsNoBlank(old.text) ? '' : ' ';
  const words = wordsOf(first + old.text);
  const changesTo = ({ text }: typeof old) => changesOf(words, wordsOf(first + text));
  const [allOwn, allOthers] = [changesTo(own), changesTo(others)];
  const [ownChanges, othersChanges] = [withoutUndone(allOwn, allOthers), withoutUndone(allOthers, allOwn)];
  if (ownChanges.some((change) => othersChanges.some((other) => isContested(words, change, other)))) {
    return blank + (later === 'mine' ? own.text : others.text);
  }
  const [latest, earlier] = later === 'mine' ? [ownChanges, othersChanges] : [othersChanges, ownChanges];
  const onlyEarlier = earlier.filter((change) => !latest.some((other) => isIn(change, other)));
  const onlyLatest = latest.filter((change) => !onlyEarlier.some((other) => isIn(change, other)));
  // Who was in the middle of a sentence ends it first; otherwise what others added in the same place came earlier.
  const turnOf = (change: WordChange) => (othersChanges.includes(change) ? 0 : goesOn(words, change) ? -1 : 1);
  const changes = [...onlyLatest, ...onlyEarlier].sort(
    (a, b) => a.start - b.start || a.end - b.end || turnOf(a) - turnOf(b),
  );
  const parts: string[] = [];
  let place = 0;
  for (const change of changes) {
    parts.push(...words.slice(place, change.start), change.text);
    place = Math.max(place, change.end);
  }
  return blank + putTogether([...parts, ...words.slice(place)]).trimStart();
}

/** Words that one took out come back where the other changed some of them. */
function withoutUndone(changes: Changes, others: Changes): Changes {
  const hasWords = ({ text }: WordChange) => /[^\p{P}\s]/u.test(text);
  return changes.filter(
    (change) => hasWords(change) || !others.some((other) => hasWords(other) && isAcross(change, other)),
  );
}

function isAcross(a: WordChange, b: WordChange): boolean {
  return a.start < b.end && b.start < a.end;
}

function isContested(words: readonly string[], a: WordChange, b: WordChange): boolean {
  if (isIn(a, b) || isIn(b, a)) return false;
  if (isAcross(a, b)) return Boolean(a.text && b.text);
  const [first, second] = a.start < b.start ? [a, b] : [b, a];
  const [old, next] = [first, second].map(({ start, end }) => words.slice(start, end).join('')) as [string, string];
  // Of 13 May and 12 June, two would make a day that neither wrote. Who only goes on with a word wants no other one.
  const isBeside = /^\.?$/.test(words.slice(first.end, second.start).join('')) && /\p{Nd}/u.test(old + next);
  return isBeside && isOther(old, first.text) && isOther(next, second.text);
}

function isOther(before: string, after: string): boolean {
  return before !== '' && after !== '' && !after.startsWith(before);
}

/** Both wrote the same, and one maybe went on, or changed the words beside it, too. */
function isIn({ start, end, text }: WordChange, other: WordChange): boolean {
  if (start === other.start && end === other.end && hasAllOf(other.text, text)) return true;
  if (start < end) return false;
  const isEnded = /^\p{P}+$/u.test(text) && /\p{P}$/u.test(other.text); // One full stop is enough, or one exclamation mark.
  return (
    (start === other.end && (isEnded || other.text.endsWith(text))) ||
    (start === other.start && hasAllOf(other.text, text))
  );
}

function goesOn(words: readonly string[], { start, text }: WordChange): boolean {
  return /[\p{L}\p{M}\p{N},]$/u.test(words[start - 1] ?? '') && !/^\s*\n/.test(text);
}

/**
 * A full stop is the same one only behind the same word. The number of blanks makes no difference, and where words need none
 * neither does one.
 */
function keysOf(words: readonly string[]): readonly string[] {
  return words.map((word, place) => {
    if (/^\s*\p{P}/u.test(word)) return `${words[place - 1]}${word.trim()}`;
    return needsNoBlank(word) ? word.trim() : word.replace(/^[^\S\n]+/, ' ');
  });
}

/** The full stop behind another word stays; whoever is writing before it may have paused behind a blank. */
function isSameEnd(word: string, other: string): boolean {
  return word === other || (/^\s*\p{Po}$/u.test(word) && word.trim() === other.trim());
}

/** The fewest changes that make one text of another. */
function changesOf(from: readonly string[], to: readonly string[]): Changes {
  return diffIndices(keysOf(from), keysOf(to)).map(({ buffer1: [start, length], buffer2: [at, count] }) => {
    const added = to.slice(at, at + count);
    let end = start + length;
    while (end > start && added.length > 0 && isSameEnd(from[end - 1] ?? '', added.at(-1) ?? '')) {
      added.pop();
      end--;
    }
    return lastPlaceOf(from, start, end, added);
  });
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
