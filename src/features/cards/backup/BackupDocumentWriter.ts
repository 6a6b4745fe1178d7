import { blobHashesIn, type CardMessage, type CardTemplate, type CardThread } from '#features/cards/core';
import { formatTime, type PreferenceValue, Time } from '#platform';
import type { BackupCounts } from './BackupEngine';
import { documentSchema } from './backupDocument';
import { encodePreferences } from './backupPreferences';
import { cardToBackupJson, messageToBackupJson, templateToBackupJson } from './backupRecords';

/** The texts of a backup and what they name. */
export interface BackupContent {
  /** The document with cards and templates. */
  readonly cards: Blob;
  readonly preferences: string;
  readonly preferenceCount: number;
  readonly counts: BackupCounts;
  /** By hash. Some may not be here. */
  readonly files: readonly string[];
}

/** As many items as a slow phone writes in a fraction of a second. */
const partLength = 200;

/** Writes the document piece by piece: as a whole it may be larger than the longest text. */
export class BackupDocumentWriter {
  private readonly parts: Blob[] = [];
  private readonly files = new Set<string>();
  private waiting: CardMessage[] = [];
  private itemCount = 0;

  constructor(
    private readonly threads: readonly CardThread[],
    private readonly templates: readonly CardTemplate[],
  ) {
    const exportedAt = formatTime(Time.fromDate(new Date()));
    this.write(`{\n  "schema": "${documentSchema}",\n  "exportedAt": "${exportedAt}",\n  "threads": [`);
    this.writeList(threads.map(cardToBackupJson));
    this.write(threads.length ? '\n  ],\n  "messages": [' : '],\n  "messages": [');
  }

  /** True when it wrote a part, which takes a moment. */
  add(items: readonly CardMessage[]): boolean {
    this.waiting.push(...items);
    if (this.waiting.length < partLength) return false;
    this.writeWaiting();
    return true;
  }

  finish(preferences: ReadonlyMap<string, PreferenceValue>): BackupContent {
    this.writeWaiting();
    this.write(this.itemCount ? '\n  ],\n  "templates": [' : '],\n  "templates": [');
    this.writeList(this.templates.map(templateToBackupJson));
    this.write(this.templates.length ? '\n  ]\n}' : ']\n}');
    const preferencesText = encodePreferences(preferences);
    for (const hash of blobHashesIn(preferencesText)) this.files.add(hash);
    return {
      cards: new Blob(this.parts),
      preferences: preferencesText,
      preferenceCount: preferences.size,
      counts: {
        cardCount: this.threads.length,
        itemCount: this.itemCount,
        templateCount: this.templates.length,
      },
      files: [...this.files].sort(),
    };
  }

  private writeWaiting(): void {
    this.writeList(this.waiting.map(messageToBackupJson), this.itemCount > 0);
    this.itemCount += this.waiting.length;
    this.waiting = [];
  }

  private writeList(records: readonly object[], continues = false): void {
    const texts = records.map((record) => `\n    ${JSON.stringify(record, null, 2).replaceAll('\n', '\n    ')}`);
    if (texts.length) this.write((continues ? ',' : '') + texts.join());
  }

  private write(text: string): void {
    this.parts.push(new Blob([text]));
    for (const hash of blobHashesIn(text)) this.files.add(hash);
  }
}
