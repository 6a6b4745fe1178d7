import { showReminderSilence } from '#features/cards/reminders';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';

const toldKey = 'cards_reminder_silence_told_v1';

/** Tells it once. Reminders may come from another device at any time. */
export async function tellReminderSilence(services: ServiceLocator, signal: AbortSignal): Promise<void> {
  const { reminders, preferences } = services;
  if (preferences.getBoolean(toldKey)) return;
  if (!(await untilTellable(reminders.silence, services, signal))) return; // The next start tells it.
  preferences.setBoolean(toldKey, true);
  await showReminderSilence(services);
}
