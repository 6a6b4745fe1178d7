import {
  CardMessagePriority,
  cardPreferenceKey,
  prioritiesFromHighest,
  priorityLabelsKey,
  usualPriorityLabels,
} from '#features/cards/core';
import type { Preferences } from '#platform';

/** The user's own names of priorities. Null when there are none: widgets then use those of their language. */
export function priorityLabelsDocument(preferences: Preferences): Readonly<Record<string, string>> | null {
  const olderKey = cardPreferenceKey('todoPriorityLabels', '');
  const stored = decode(preferences.getText(priorityLabelsKey) ?? preferences.getText(olderKey));
  const labels = CardMessagePriority.values.flatMap((priority) => {
    const label = stored[priority];
    const trimmed = typeof label === 'string' ? label.trim() : '';
    const place = prioritiesFromHighest.indexOf(priority);
    const isOwn = trimmed !== '' && usualPriorityLabels.every((usual) => usual[place] !== trimmed);
    return isOwn ? [[priority, trimmed] as const] : [];
  });
  return labels.length > 0 ? Object.fromEntries(labels) : null;
}

function decode(text: string | null): Readonly<Record<string, unknown>> {
  try {
    return Object(JSON.parse(text ?? '{}'));
  } catch {
    return {};
  }
}
