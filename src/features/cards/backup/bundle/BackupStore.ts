import { type CardStore, restoreBackup } from '#features/cards/core';
import { nextTask, type Preferences, type Sql } from '#platform';
import type { BackupCounts, CardsBackupImportMode } from './BackupEngine';
import { itemsByCard, parseJsonBackup } from './backupDocument';
import { decodePreferences, importedPreferences } from './backupPreferences';
import { type MovedPictures, withMovedPictures } from './mediaPaths';
import { type BackupContent, writeBackupContent } from './writeBackupContent';

export interface RestoredContent {
  readonly cards: Blob;
  /** Null when the backup has none. */
  readonly preferences: string | null;
  readonly pictures: MovedPictures;
}

const mostAttempts = 3;

/** The part of backups that works beside the database. */
export class BackupStore {
  constructor(
    private readonly cards: CardStore,
    private readonly preferences: Preferences,
    private readonly sql: Sql,
    /** Does it while nothing is synchronised, and leaves synchronisation off. */
    private readonly replaceAll: <Result>(work: () => Promise<Result>) => Promise<Result>,
  ) {}

  /** All as it was in one moment: a change meanwhile begins it anew, and the last time nothing comes in between. */
  async read(): Promise<BackupContent> {
    for (let attempt = 1; ; attempt++) {
      const before = this.changeCount();
      const reading = writeBackupContent(this.cards, this.preferences);
      let step = reading.next();
      while (!step.done) {
        if (attempt < mostAttempts) await nextTask();
        step = reading.next();
      }
      if (this.changeCount() === before) return step.value;
    }
  }

  /** All of it or nothing. */
  restore(content: RestoredContent, mode: CardsBackupImportMode): Promise<BackupCounts> {
    return this.replaceAll(() => this.takeOver(content, mode));
  }

  eraseAll(): Promise<void> {
    return this.replaceAll(async () => this.cards.eraseAll());
  }

  private async takeOver(
    { cards, preferences, pictures }: RestoredContent,
    mode: CardsBackupImportMode,
  ): Promise<BackupCounts> {
    const records = parseJsonBackup(withMovedPictures(await cards.text(), pictures));
    const { threads, messages, templates, changes, starterIds } = records;
    const settings = preferences === null ? null : decodePreferences(withMovedPictures(preferences, pictures));
    const items = itemsByCard(messages);
    restoreBackup(this.cards.parts, {
      cards: new Map(threads.map((card) => [card, items.get(card.id) ?? []])),
      templates,
      changes,
      starterIds,
      replaces:
        mode === 'overwrite' ? { preferences: settings && importedPreferences(settings, this.preferences) } : null,
    });
    return { cardCount: threads.length, itemCount: messages.length, templateCount: templates.length };
  }

  private changeCount(): unknown {
    return this.sql.first('SELECT total_changes() AS count')?.count;
  }
}
