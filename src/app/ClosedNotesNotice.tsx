import { hasSnapshots } from '#features/cards/backup';
import { allTexts } from '#l10n/later';
import { errorText, readStoredSqlFiles, removeStoredSqlFiles } from '#platform';
import { Button, confirmDestructiveAction, type Navigator, showTransientMessage } from '#ui_kit';
import { AppNotice } from './AppNotice';
import { waysOut } from './waysOut';

interface ClosedNotes {
  readonly error: Error;
  readonly navigator: Navigator;
  readonly onRetry: () => void;
}

/** Gives what shows the ways that are left; null when there are no notes on this device. */
export async function prepareRescue(notes: ClosedNotes): Promise<(() => void) | null> {
  const files = await readStoredSqlFiles().catch(() => null);
  if (!files?.size) return null;
  const canRestore = await hasSnapshots().catch(() => false);
  // In here, because the shown language may still be loading.
  const render = () => <ClosedNotesNotice {...notes} snapshots={canRestore ? snapshotsText() : null} />;
  return () => void notes.navigator.push(render);
}

function snapshotsText(): string {
  const { snapshotsLeft, settingsLabel, localSnapshots } = allTexts.value;
  return snapshotsLeft(settingsLabel, localSnapshots);
}

interface ClosedNotesNoticeProps extends ClosedNotes {
  /** Where those are that can still be restored. */
  readonly snapshots: string | null;
}

/** Nothing is deleted before the user wants that: what SQLite cannot read may still be rescued by other means. */
function ClosedNotesNotice({ error, navigator, onRetry, snapshots }: ClosedNotesNoticeProps) {
  const t = allTexts.value;
  const isDamaged = error.name === 'DamagedDatabaseError';
  const isNewer = error.name === 'NewerDatabaseError';
  const startAfresh = async () => {
    const question = {
      title: t.startAfreshQuestion,
      message: [t.commonCannotBeUndone, snapshots].filter(Boolean).join('\n\n'),
      confirmLabel: t.startAfresh,
    };
    if (!(await confirmDestructiveAction(navigator, question))) return;
    await removeStoredSqlFiles();
    onRetry();
  };
  const reason = isDamaged ? t.notesFileDamaged : isNewer ? t.notesOfNewerVersion : error.message;
  const text = [reason, isDamaged && snapshots].filter(Boolean).join(' ');
  return (
    <AppNotice title={t.notesCouldNotBeOpened} text={text}>
      <Button label={t.saveCopy} onPress={() => void saveCopy(navigator).catch(tell)} />
      <Button label={t.reload} look="tinted" onPress={isNewer ? () => location.reload() : onRetry} />
      {isDamaged && (
        <Button label={t.startAfresh} look="plain" isDestructive onPress={() => void startAfresh().catch(tell)} />
      )}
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
