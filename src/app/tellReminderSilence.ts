import { showReminderSilence } from '#features/cards/reminders';
import { untilTellable } from './untilTellable';
import type { RemindingServices } from './withReminders';

const toldKey = 'cards_reminder_silence_told_v1';

/** Tells it once. Reminders may come from another device at any time. */
export async function tellReminderSilence(services: RemindingServices, signal: AbortSignal): Promise<void> {
  const { reminders, preferences } = services;
  if (preferences.getBoolean(toldKey)) return;
  if (!(await untilTellable(reminders.silence, services, signal))) return; // The next start tells it.
  preferences.setBoolean(toldKey, true);
  await showReminderSilence(services);
}
