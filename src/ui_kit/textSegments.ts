import { find } from 'linkifyjs';
import type { TextSegment } from './LinkedText';
import { isLongText } from './longTexts';

const mayHaveLink = /[^\s.]\.[^\s.]|:\/\/|\S@\S/;
const fullWidthEnd = /[\u3000-\u303f\uff00-\uffef]/;
const wordsBeforeHost = /^[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}]+(?=[a-z\d])/iu;

/** Splits a text at its web and mail addresses. */
export function textSegments(text: string): readonly TextSegment[] {
  if (isLongText(text) || !mayHaveLink.test(text)) return [{ text }];
  const segments: TextSegment[] = [];
  let end = 0;
  for (const link of find(text, { defaultProtocol: 'https' })) {
    const hasScheme = link.value === link.href;
    const skipped = hasScheme ? 0 : (wordsBeforeHost.exec(link.value)?.[0].length ?? 0);
    const [value = ''] = link.value.slice(skipped).split(fullWidthEnd);
    const href = link.href.replace(link.value, () => value);
    const start = link.start + skipped;
    segments.push({ text: text.slice(end, start) }, { text: value, href });
    end = start + value.length;
  }
  return [...segments, { text: text.slice(end) }].filter((segment) => segment.text);
}
