import { blobHashesIn, type CardStore, threadMessageKey } from '#features/cards/core';
import { formatTime, type Preferences, Time } from '#platform';
import type { BackupCounts } from './BackupEngine';
import { documentSchema } from './backupDocument';
import { encodePreferences, exportPreferences } from './backupPreferences';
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

/** As many records as a slow phone writes in a fraction of a second. */
const partLength = 200;

/** Stops after each part, so that the app can use the database meanwhile. */
export function* writeBackupContent(cards: CardStore, preferences: Preferences): Generator<void, BackupContent> {
  const threads = cards.loadThreads().filter(({ deletedAt }) => !deletedAt);
  const starterIds = new Set(cards.listStarters());
  function* items() {
    for (const { id } of threads) yield* cards.loadMessages(id);
  }
  const changedAt = (...entity: Parameters<CardStore['lastChangeMicros']>) => ({
    changedAtMicros: cards.lastChangeMicros(...entity),
  });
  const document = new JsonParts();
  const exportedAt = formatTime(Time.fromDate(new Date()));
  document.write(`{\n  "schema": "${documentSchema}",\n  "exportedAt": "${exportedAt}"`);
  const cardCount = yield* document.writeList('threads', threads, (card) => {
    const isStarter = starterIds.has(card.id) || undefined;
    return { ...cardToBackupJson(card), ...changedAt('thread', card.id), isStarter };
  });
  const itemCount = yield* document.writeList('messages', items(), (item) => {
    return { ...messageToBackupJson(item), ...changedAt('message', threadMessageKey(item.threadId, item.id)) };
  });
  const templateCount = yield* document.writeList('templates', cards.loadTemplates(), (template) => {
    return { ...templateToBackupJson(template), ...changedAt('template', template.id) };
  });
  document.write('\n}');
  const settings = exportPreferences(preferences);
  const settingsText = encodePreferences(settings);
  return {
    cards: new Blob(document.parts),
    preferences: settingsText,
    preferenceCount: settings.size,
    counts: { cardCount, itemCount, templateCount },
    files: [...new Set([...document.files, ...blobHashesIn(settingsText)])].sort(),
  };
}

/** Looks like `JSON.stringify` with two spaces, but may be larger than the longest text. */
class JsonParts {
  readonly parts: Blob[] = [];
  readonly files = new Set<string>();

  *writeList<Entry>(name: string, entries: Iterable<Entry>, toJson: (entry: Entry) => object): Generator<void, number> {
    this.write(`,\n  "${name}": [`);
    let count = 0;
    let waiting: string[] = [];
    for (const entry of entries) {
      const text = JSON.stringify(toJson(entry), null, 2).replaceAll('\n', '\n    ');
      waiting.push(`${count++ ? ',' : ''}\n    ${text}`);
      if (waiting.length < partLength) continue;
      this.write(waiting.join(''));
      waiting = [];
      yield;
    }
    this.write(`${waiting.join('')}${count ? '\n  ' : ''}]`);
    return count;
  }

  write(text: string): void {
    this.parts.push(new Blob([text]));
    for (const hash of blobHashesIn(text)) this.files.add(hash);
  }
}
