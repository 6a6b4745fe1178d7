import { texts } from '#l10n';
import { errorText } from '#platform';
import { showTransientMessage } from '#ui_kit';

/** Waits for what the store does. False when it failed; the user has read why then. */
export async function attempt(action: Promise<unknown>): Promise<boolean> {
  try {
    await action;
    return true;
  } catch (error) {
    showTransientMessage(texts.value.saveFailedWithError(errorText(error)));
    return false;
  }
}
