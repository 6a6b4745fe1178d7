import { previewItems } from '#features/cards/appearance';
import type { CardMessage, CardThread } from '#features/cards/core';
import { nameByText } from '#l10n';

/** What a list or a message calls a card. One without a title goes by the line that its tile begins with. */
export function cardName({ title }: Pick<CardThread, 'title'>, items: readonly CardMessage[]): string {
  const [first] = title.trim() ? [] : previewItems(items);
  return nameByText(title, first?.content ?? '');
}
