import type { Time } from '#platform';
import type { CardsDatabase } from '../database/CardsDatabase';
import { storedOrNull } from '../database/storedOrNull';
import { CardChatSettings } from '../records/CardChatSettings';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import type { CardsWriter } from '../store/CardsWriter';

/** The change of a card gave way to a later one, but the groups that it made or named stay. */
export function joinLateGroups(
  { entityId, payload }: CardsSyncOperation,
  database: CardsDatabase,
  writer: CardsWriter,
  now: Time,
): void {
  const stored = storedOrNull(() => database.loadThread(entityId));
  if (!stored) return;
  const late = CardChatSettings.fromSyncJson(payload.chatSettings, stored.chatSettings, database.texts);
  const joined = writer.groups.withLate(stored, late, now.micros);
  if (joined === stored) return;
  database.upsertThread(joined);
  writer.recordJoined(joined, now, 0);
}
