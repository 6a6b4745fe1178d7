import { type CardMessage, prioritiesFromHighest } from '#features/cards/core';

/**
 * What a note shows of itself: what is still to do, by priority, then the ideas. When nothing of that is left, what was
 * done last.
 */
export function previewItems(items: readonly CardMessage[], mostDone = 3): readonly CardMessage[] {
  const texts = items.filter((item) => item.type !== 'media' && item.content.trim());
  const open = texts.filter((item) => item.type === 'todo' && !item.isCompleted);
  const ideas = texts.filter((item) => item.type === 'idea');
  const shown = [
    ...prioritiesFromHighest.flatMap((priority) => open.filter((item) => item.priority === priority)),
    ...ideas,
  ];
  if (shown.length) return shown;
  const doneAt = (item: CardMessage) => (item.completedAt ?? item.createdAt).micros;
  return texts.toSorted((a, b) => doneAt(b) - doneAt(a) || b.sortIndex - a.sortIndex).slice(0, mostDone);
}
