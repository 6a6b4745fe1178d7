import { showReminderSilence } from '#features/cards/reminders';
import { untilWritingEnds } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';

const toldKey = 'cards_reminder_silence_told_v1';

/** Tells it once. Reminders may come from another device at any time. */
export async function tellReminderSilence(services: ServiceLocator, signal: AbortSignal): Promise<void> {
  const { reminders, preferences, appLock } = services;
  if (preferences.getBoolean(toldKey)) return;
  await new Promise<void>((resolve) => {
    const stop = reminders.silence.subscribe((silence) => silence && resolve());
    signal.addEventListener('abort', stop);
  });
  await appLock.pass();
  await untilWritingEnds();
  if (signal.aborted || !reminders.silence.value) return; // The next start tells it.
  preferences.setBoolean(toldKey, true);
  await showReminderSilence(services);
}
