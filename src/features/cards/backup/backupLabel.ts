import { formatTimestamp } from '#l10n';
import { backupTime } from './backupNames';

/** When a backup was made, which says more than the name of its file. */
export function backupLabel(fileName: string): string {
  const time = backupTime(fileName);
  return time ? formatTimestamp(time) : fileName;
}
