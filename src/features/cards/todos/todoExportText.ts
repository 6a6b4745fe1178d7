import type { CardMessage, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import { exportSections } from './exportSections';

/** A note as plain text: title, group names and one line for each item. */
export function todoExportText(
  thread: CardThread,
  messages: readonly CardMessage[],
  includesCompleted: boolean,
): string {
  const sections = exportSections(thread, messages, includesCompleted).map(({ name, items }) =>
    [...(name ? [name.trim()] : []), ...items.map(lineOf)].join('\n'),
  );
  return [thread.title.trim(), ...sections].filter(Boolean).join('\n\n').trim() || texts.value.emptyNote;
}

function lineOf({ type, isCompleted, content }: CardMessage): string {
  const { todoEmptyPlaceholder, ideaEmptyPlaceholder } = texts.value;
  if (type !== 'todo') return `• ${content.trim() || ideaEmptyPlaceholder}`;
  return `${isCompleted ? '[✓]' : '[ ]'} ${content.trim() || todoEmptyPlaceholder}`;
}
