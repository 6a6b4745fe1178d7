import { prepareOnce } from '#ui_kit';
import type { BackupViewServices } from './BackupViewServices';

export async function openAutoBackupSheet(services: BackupViewServices): Promise<void> {
  const prepared = await prepareOnce(() => import('./AutoBackupSheet'));
  if (!prepared) return;
  const { AutoBackupSheet } = prepared;
  await services.navigator.push(
    (page) => <AutoBackupSheet services={services} onClose={() => page.close()} />,
    'sheet',
  );
}

export async function openBackupSheet(services: BackupViewServices): Promise<void> {
  const prepared = await prepareOnce(() => import('./BackupSheet'));
  if (!prepared) return;
  const { BackupSheet } = prepared;
  await services.navigator.push((page) => <BackupSheet services={services} onClose={() => page.close()} />, 'sheet');
}
