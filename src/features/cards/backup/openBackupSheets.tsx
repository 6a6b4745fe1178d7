import type { BackupViewServices } from './BackupViewServices';

export async function openAutoBackupSheet(services: BackupViewServices): Promise<void> {
  const { AutoBackupSheet } = await import('./AutoBackupSheet');
  await services.navigator.push(
    (page) => <AutoBackupSheet services={services} onClose={() => page.close()} />,
    'sheet',
  );
}

export async function openBackupSheet(services: BackupViewServices): Promise<void> {
  const { BackupSheet } = await import('./BackupSheet');
  await services.navigator.push((page) => <BackupSheet services={services} onClose={() => page.close()} />, 'sheet');
}
