import { shownLocale } from '#l10n';
import { allTexts } from '#l10n/later';
import { errorText } from '#platform';

/** What keeps a file from being read comes as an exact English message; other languages tell the kind of problem. */
const kinds = [
  [/^Unsupported backup (bundle )?version/, 'backupFileTooNew'],
  [/^(Unsupported backup file format|The backup file (is not valid JSON|structure is invalid))$/, 'notABackupFile'],
  [/^(The (backup|archive|list of the archive)|Backup file|A file of the archive) /, 'backupFileDamaged'],
] as const;

/** Most often somebody chose a picture or another file. */
const foreignFile = 'The backup file is not valid JSON';

/** What went wrong with a backup, in the shown language. */
export function backupErrorText(error: unknown): string {
  const message = errorText(error);
  const kind =
    (shownLocale.value !== 'en' || message === foreignFile) && kinds.find(([pattern]) => pattern.test(message));
  return kind ? allTexts.value[kind[1]] : message;
}
