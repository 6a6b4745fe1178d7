import { type Preferences, parseJson, type Sql, type Time } from '#platform';
import { emptySyncTables } from '../database/cardsSyncTables';
import { wipeDeleted } from '../database/wipeDeleted';
import { forgetAllCards } from '../preferences/cardPreferences';
import { sharedKeys } from '../preferences/sharedKeys';
import { CardsOverviewOrderKind } from '../records/enums';
import { deletedStickyBackgroundsKey, stickyBackgroundLibraryKey } from '../records/stickyBackgroundImageLibrary';
import { isJsonMap } from '../records/valueCoding';
import type { CardsWriter } from './CardsWriter';
import { newCardKey } from './CardThreads';

const erasedKeys = [
  newCardKey,
  sharedKeys.stickyHeights,
  stickyBackgroundLibraryKey,
  deletedStickyBackgroundsKey,
  sharedKeys.syncBlockedUntil,
  sharedKeys.replacesOthers,
];
const chatSettingsKey = sharedKeys.chatSettings;
const chatPicturePaths = { senderAvatarPath: null, receiverAvatarPath: null, chatBackgroundImagePath: null };

/** Removes every card and template with what the app remembers of them. Other devices learn nothing of it. */
export function eraseAllCardData(sql: Sql, writer: CardsWriter, preferences: Preferences): void {
  writer.commit((now) => {
    eraseCards(sql, writer, preferences, now);
    const lastRuns = preferences.entries('cards_webdav_sync_last_').keys();
    for (const key of [...erasedKeys, ...lastRuns]) preferences.remove(key);
    const chatSettings = parseJson(preferences.getText(chatSettingsKey));
    if (isJsonMap(chatSettings)) {
      preferences.setText(chatSettingsKey, JSON.stringify({ ...chatSettings, ...chatPicturePaths }));
    }
    preferences.setBoolean(sharedKeys.syncEnabled, false);
  });
  wipeDeleted(sql, true);
}

/** The same without the settings that hold for all cards; part of a commit. */
export function eraseCards(sql: Sql, writer: CardsWriter, preferences: Preferences, now: Time): void {
  for (const { id } of sql.all('SELECT id FROM cards_threads')) writer.deleteThread(String(id));
  for (const { id } of sql.all('SELECT id FROM cards_templates')) writer.deleteTemplate(String(id), now);
  for (const kind of CardsOverviewOrderKind.values) {
    writer.saveOverviewOrder({ kind, threadIds: [], stickyMasonryColumns: new Map() }, now);
  }
  forgetAllCards(preferences);
  emptySyncTables(sql);
}
