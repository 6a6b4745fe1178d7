import './SearchMatchText.css';
import { isLongText } from './longTexts';

interface SearchMatchTextProps {
  readonly text: string;
  readonly query: string;
}

/** A text of at most four lines in which every find stands out. */
export function SearchMatchText({ text, query }: SearchMatchTextProps) {
  return (
    <span class="search-match-text">
      <MarkedMatches text={text} query={query} />
    </span>
  );
}

/** The bare text with its finds. */
export function MarkedMatches({ text, query }: SearchMatchTextProps) {
  return <>{splitAtMatches(text, query).map((part, index) => (index % 2 ? <mark key={index}>{part}</mark> : part))}</>;
}

/** The texts between the finds and the finds, in turn; the first one is never a find. */
export function splitAtMatches(text: string, query: string): string[] {
  if (!query || isLongText(text)) return [text];
  const literal = query.replace(/[.*+?^${}()|[\]\\/]/g, '\\$&');
  return text.split(new RegExp(`(${literal})`, 'giu'));
}
