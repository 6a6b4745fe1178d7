import history from 'icon:ic:round-restore';
import { type StarterExperienceService, showHomeScreenNotice, WelcomePages } from '#app/welcome';
import { hasSnapshots } from '#features/cards/backup';
import { allTexts } from '#l10n/later';
import { showNotice } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { withSettingsServices } from './withSettingsServices';

/** Greets a new user, then tells what should be known before the first note. */
export async function showWelcome(services: ServiceLocator, starter: StarterExperienceService): Promise<void> {
  const { navigator } = services;
  const { lastRunAt } = withSettingsServices(services).backups.autoBackup;
  const hasOlderNotes = lastRunAt ? false : hasSnapshots().catch(() => false); // Before the app makes the first one.
  const isSeen = await navigator.push<boolean>((page) => <WelcomePages page={page} />);
  if (!isSeen) return;
  starter.markWelcomeSeen();
  await showHomeScreenNotice(navigator);
  if (!(await hasOlderNotes)) return;
  const { localSnapshots: title, settingsLabel, snapshotsLeft } = allTexts.value;
  await showNotice(navigator, { icon: history, title, message: snapshotsLeft(settingsLabel, title) });
}
