import { formatTimestamp } from '#l10n';
import { backupTime } from '../bundle/backupNames';

/** When a backup was made, which says more than the name of its file. */
export function backupLabel(fileName: string): string {
  const time = backupTime(fileName);
  return leftToRight(time ? formatTimestamp(time) : fileName);
}

/** In Arabic, the date would change places with the time, and a file's name with its ending. */
function leftToRight(text: string): string {
  return `\u2066${text}\u2069`;
}
