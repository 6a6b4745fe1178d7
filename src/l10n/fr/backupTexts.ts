import type { Texts } from '#l10n';

export const backupTexts: Partial<Texts> = {
  localSnapshotCreated: (noteCount, itemCount) => `Instantané local créé : notes ${noteCount}, éléments ${itemCount}`,
};
