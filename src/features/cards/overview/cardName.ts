import { previewItems } from '#features/cards/appearance';
import type { CardMessage, CardThread } from '#features/cards/core';
import { texts } from '#l10n';

const mostLetters = 60;

/** What a list or a message calls a card. One without a title goes by the line that its tile begins with. */
export function cardName({ title }: Pick<CardThread, 'title'>, items: readonly CardMessage[]): string {
  if (title.trim()) return title.trim();
  const { untitledNote } = texts.value;
  const [first] = previewItems(items);
  const [line = ''] = first?.content.trim().split('\n') ?? [];
  return line
    ? `${untitledNote} · ${line.length > mostLetters ? `${line.slice(0, mostLetters)}…` : line}`
    : untitledNote;
}
