import { formatTimestamp } from '#l10n';
import type { BackupFile } from '../bundle/BackupFile';

/** When a backup was made, which says more than the name of its file. */
export function backupLabel({ name, time }: BackupFile): string {
  return leftToRight(time ? formatTimestamp(time) : name);
}

/** In Arabic, the date would change places with the time, and a file's name with its ending. */
function leftToRight(text: string): string {
  return `\u2066${text}\u2069`;
}
