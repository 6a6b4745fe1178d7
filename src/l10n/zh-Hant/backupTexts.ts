import type { Texts } from '#l10n';

export const backupTexts: Partial<Texts> = {
  backupRestoreSnapshots: '恢復快照',
};
