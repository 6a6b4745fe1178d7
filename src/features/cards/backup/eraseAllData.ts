import erase from 'icon:ic:outline-delete-sweep';
import { allTexts } from '#l10n/later';
import { errorText } from '#platform';
import { confirmDestructiveAction } from '#ui_kit';
import type { BackupViewServices } from './BackupViewServices';
import { runWithProgress } from './runWithProgress';

export async function eraseAllData({ backups, navigator }: BackupViewServices): Promise<void> {
  const t = allTexts.value;
  const isConfirmed = await confirmDestructiveAction(navigator, {
    icon: erase,
    title: t.localDataClearAllConfirmTitle,
    message: `${t.localDataClearAllConfirmBody}\n\n${t.snapshotsStay}`,
    confirmLabel: t.commonDelete,
  });
  if (!isConfirmed) return;
  await runWithProgress(navigator, {
    title: t.localDataClearAll,
    workText: t.localDataClearing,
    work: () => backups.eraseAllData(),
    successText: () => t.localDataCleared,
    failureText: (error) => t.localDataClearFailed(errorText(error)),
  });
}
