import './BackupSummary.css';
import notes from 'icon:ic:round-notes';
import { nameByText } from '#l10n';
import { allTexts } from '#l10n/later';
import { Icon } from '#ui_kit';
import type { CardsBackupPreview } from '../bundle/BackupEngine';
import type { BackupFile } from '../bundle/BackupFile';
import { backupLabel } from './backupLabel';
import { cardSummaryLine } from './cardSummaryLine';

interface BackupSummaryProps {
  readonly preview: CardsBackupPreview;
  readonly file: BackupFile;
}

/** What a backup holds: how much, and the cards that were used last. */
export function BackupSummary({ preview, file }: BackupSummaryProps) {
  const t = allTexts.value;
  const { cards, cardCount, itemCount, templateCount } = preview;
  return (
    <div class="backup-summary">
      <p class="backup-summary-name">{backupLabel(file)}</p>
      <p class="backup-summary-counts">{t.notesItemsTemplatesCount(cardCount, itemCount, templateCount)}</p>
      {cards.length > 0 && (
        <ul class="backup-summary-cards" aria-label={t.notes}>
          {cards.map((card, index) => (
            <li key={index} class="backup-summary-card">
              <Icon icon={notes} size={18} />
              <span dir="auto" class="backup-summary-title">
                {nameByText(card.title, card.text)}
              </span>
              <span class="backup-summary-line">{cardSummaryLine(card)}</span>
            </li>
          ))}
          {cardCount > cards.length && (
            <li class="backup-summary-more">{t.moreOmittedCount(cardCount - cards.length)}</li>
          )}
        </ul>
      )}
    </div>
  );
}
