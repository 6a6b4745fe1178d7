import { texts } from './shownTexts';

const mostLetters = 60;

/** What a card is called; one without a title goes by the first line of its text. */
export function nameByText(title: string, text: string, untitled = texts.value.untitledNote): string {
  if (title.trim()) return title.trim();
  const [line = ''] = text.trim().split('\n');
  return line ? `${untitled} · ${line.length > mostLetters ? `${line.slice(0, mostLetters)}…` : line}` : untitled;
}
