import { texts } from '#l10n';
import { allTexts } from '#l10n/later';

/** The rest of the app speaks of a full device to somebody who is typing, and browsers in a language of their own. */
export function explainFullDevice(error: unknown): never {
  const { name, message } = Object(error) as Partial<Error>;
  const isFull = name === 'QuotaExceededError' || message === texts.value.deviceFull;
  throw isFull ? new Error(allTexts.value.noRoomForBackup) : error;
}
