import { openAutoBackupSheet } from '#features/cards/backup';
import { allTexts } from '#l10n/later';
import { showFloatingSnackBar } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';
import { withSettingsServices } from './withSettingsServices';

const messageMillis = 10_000;

/** Once each start, as long as notes are missing because they cannot be read. An older snapshot may still have them. */
export async function tellUnreadable(services: ServiceLocator, signal: AbortSignal): Promise<void> {
  const { unreadableCount } = services;
  if (!(await untilTellable(unreadableCount, services, signal))) return;
  const t = allTexts.value;
  const action = { label: t.viewAction, onPress: () => void openAutoBackupSheet(withSettingsServices(services)) };
  showFloatingSnackBar(t.unreadableRecords(unreadableCount.value), { duration: messageMillis, action });
}
