import { texts } from '#l10n';
import { errorText } from '#platform';

/** The rest of the app speaks of a full device to somebody who sees what they typed. For a new card, that waits unseen. */
export function explainWaiting(error: unknown): never {
  const { deviceFull, deviceStoresNothing, newCardWaits } = texts.value;
  throw [deviceFull, deviceStoresNothing].includes(errorText(error)) ? new Error(newCardWaits) : error;
}
