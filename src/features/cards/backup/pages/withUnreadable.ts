import { allTexts } from '#l10n/later';
import type { BackupViewServices } from './BackupViewServices';

/** What cannot be read is in no backup either, so the text that tells of a new one says it. */
export function withUnreadable(text: string, { unreadableCount }: BackupViewServices): string {
  const count = unreadableCount.value;
  return count > 0 ? `${text} · ${allTexts.value.unreadableRecords(count)}` : text;
}
