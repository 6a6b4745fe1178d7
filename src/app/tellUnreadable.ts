import { openAutoBackupSheet } from '#features/cards/backup';
import { allTexts } from '#l10n/later';
import { showUnaskedMessage } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';
import { withSettingsServices } from './withSettingsServices';

/** Once each start, as long as notes are missing because they cannot be read. An older snapshot may still have them. */
export async function tellUnreadable(services: ServiceLocator, signal: AbortSignal): Promise<void> {
  const { unreadableCount } = services;
  if (!(await untilTellable(unreadableCount, services, signal))) return;
  const t = allTexts.value;
  const action = { label: t.viewAction, onPress: () => void openAutoBackupSheet(withSettingsServices(services)) };
  showUnaskedMessage(t.unreadableRecords(unreadableCount.value), action);
}
