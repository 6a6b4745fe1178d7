import type { Texts } from '#l10n';

export const backupTexts: Partial<Texts> = {
  backupLastSnapshot: '最近快照',
  backupRestoreSnapshots: '查看与恢复快照',
  backupCreateSnapshotNow: '立即生成快照',
};
