import { texts } from '#l10n';
import { showTransientMessage } from '#ui_kit';

/** Waits for what the store does. False when it failed; the user has read why then. */
export async function attempt(action: Promise<unknown>): Promise<boolean> {
  try {
    await action;
    return true;
  } catch (error) {
    showTransientMessage(texts.value.saveFailedWithError(error instanceof Error ? error.message : String(error)));
    return false;
  }
}
