import { allTexts } from '#l10n/later';
import type { CardsBackupCardSummary } from '../bundle/BackupEngine';

/** What a card of a backup holds. */
export function cardSummaryLine(card: CardsBackupCardSummary): string {
  const t = allTexts.value;
  return [
    t.itemsCount(card.itemCount),
    card.openTodoCount > 0 && t.openTodosCount(card.openTodoCount),
    card.mediaCount > 0 && t.attachmentsCount(card.mediaCount),
    card.hasReminder && t.reminderTabTitle,
  ]
    .filter(Boolean)
    .join(' · ');
}
