import type { Preferences } from '#platform';
import { forgetAllReminders, forgetRemindersOfCard } from './reminderPreferences';

/** The beginnings of the keys under which the app remembers something of one card; the card's id follows. */
const prefixes = {
  attachmentPreviewCollapsed: 'cards_note_attachment_preview_collapsed_v1::',
  completedSectionCollapsed: 'cards_note_completed_section_collapsed_v1::',
  todoPriorityCollapsed: 'cards_note_todo_priority_collapsed_v1::',
  todoPriorityLabels: 'cards_note_todo_priority_labels_v1::',
  todoSelectedGroup: 'cards_note_todo_selected_group_v1::',
} as const;

export function cardPreferenceKey(name: keyof typeof prefixes, cardId: string): string {
  return prefixes[name] + cardId;
}

/** Part of deleting a card for ever. */
export function forgetCard(preferences: Preferences, cardId: string): void {
  for (const prefix of Object.values(prefixes)) {
    if (preferences.has(prefix + cardId)) preferences.remove(prefix + cardId);
  }
  forgetRemindersOfCard(preferences, cardId);
}

export function forgetAllCards(preferences: Preferences): void {
  for (const prefix of Object.values(prefixes)) {
    for (const key of preferences.entries(prefix).keys()) preferences.remove(key);
  }
  forgetAllReminders(preferences);
}
