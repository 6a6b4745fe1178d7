import { type CardStore, type OnRestoredPart, restoreBackup } from '#features/cards/core';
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

  /** All of it or nothing. `progress` gets how much is done, from 0 to 1, while this worker hears nobody. */
  restore(content: RestoredContent, mode: CardsBackupImportMode, progress?: MessagePort): Promise<BackupCounts> {
    return this.replaceAll(() => this.takeOver(content, mode, (part) => progress?.postMessage(part)));
  }

  eraseAll(): Promise<void> {
    return this.replaceAll(async () => this.cards.eraseAll());
  }

  private async takeOver(
    { cards, preferences, pictures }: RestoredContent,
    mode: CardsBackupImportMode,
    onPart: OnRestoredPart,
  ): Promise<BackupCounts> {
    const records = parseJsonBackup(withMovedPictures(await cards.text(), pictures));
    const { threads, messages, templates, changes, starterIds } = records;
    const settings = preferences === null ? null : decodePreferences(withMovedPictures(preferences, pictures));
    const items = itemsByCard(messages);
    const backup = {
      cards: new Map(threads.map((card) => [card, items.get(card.id) ?? []])),
      templates,
      changes,
      starterIds,
      replaces:
        mode === 'overwrite' ? { preferences: settings && importedPreferences(settings, this.preferences) } : null,
    };
    return restoreBackup(this.cards.parts, backup, onPart);
  }

  private changeCount(): unknown {
    return this.sql.first('SELECT total_changes() AS count')?.count;
  }
}
