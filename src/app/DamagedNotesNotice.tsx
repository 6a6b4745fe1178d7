import { texts } from '#l10n';
import { errorText, readStoredSqlFiles, removeStoredSqlFiles } from '#platform';
import { Button, confirmDestructiveAction, type Navigator, showTransientMessage } from '#ui_kit';
import { AppNotice } from './AppNotice';
import { waysOut } from './waysOut';

interface DamagedNotesNoticeProps {
  readonly navigator: Navigator;
  readonly onRetry: () => void;
}

/** Nothing is deleted before the user wants that: what SQLite cannot read may still be rescued by other means. */
export function DamagedNotesNotice({ navigator, onRetry }: DamagedNotesNoticeProps) {
  const t = texts.value;
  const startAfresh = async () => {
    const question = {
      title: t.startAfreshQuestion,
      message: t.commonCannotBeUndone,
      confirmLabel: t.startAfresh,
    };
    if (!(await confirmDestructiveAction(navigator, question))) return;
    await removeStoredSqlFiles();
    onRetry();
  };
  return (
    <AppNotice title={t.notesCouldNotBeOpened} text={t.notesFileDamaged}>
      <Button label={t.saveCopy} onPress={() => void saveCopy(navigator).catch(tell)} />
      <Button label={t.reload} look="tinted" onPress={onRetry} />
      <Button label={t.startAfresh} look="plain" isDestructive onPress={() => void startAfresh().catch(tell)} />
    </AppNotice>
  );
}

async function saveCopy(navigator: Navigator): Promise<void> {
  const { zipSync } = await import('fflate');
  const files = [...(await readStoredSqlFiles())];
  const contents = files.map(async ([name, file]) => [name, new Uint8Array(await file.arrayBuffer())] as const);
  const archive = zipSync(Object.fromEntries(await Promise.all(contents)), { level: 1 });
  const { saveFile } = waysOut(navigator);
  await saveFile.save(new Blob([archive], { type: 'application/zip' }), 'corvelin_notes.zip');
}

function tell(error: unknown): void {
  showTransientMessage(errorText(error));
}
