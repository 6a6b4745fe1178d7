import trash from 'icon:ic:round-delete-outline';
import { allTexts } from '#l10n/later';
import { errorText, type FileFolder } from '#platform';
import { confirmDestructiveAction, hideSnackBar, showTransientMessage } from '#ui_kit';
import type { CardsBackupPreview } from '../bundle/BackupEngine';
import { BackupFile } from '../bundle/BackupFile';
import { backupPrefixes } from '../bundle/backupNames';
import type { ScheduledBackups } from '../runs/ScheduledBackups';
import { askImportMode, type BackupChoice } from './askImportMode';
import { BackupFileList, type ListedBackup } from './BackupFileList';
import { BackupFilesSheet } from './BackupFilesSheet';
import type { BackupViewServices } from './BackupViewServices';
import { backupErrorText } from './backupErrorText';
import { backupLabel } from './backupLabel';
import { runWithProgress } from './runWithProgress';
import { restoredText } from './showRestored';

/** Lets the user choose a backup file of the device and brings it in. */
export async function importBackup(services: BackupViewServices): Promise<void> {
  const [file] = await services.pickFile.pick({ accept: '' }); // Phones know no type for these files.
  if (!file) return;
  try {
    const preview = await services.backups.openBackup(file);
    hideSnackBar(); // That of a file that was refused before.
    await restore(services, { preview, file: BackupFile.of(file.name) }, async () => file);
  } catch (error) {
    showTransientMessage(backupErrorText(error));
  }
}

/** The snapshots of this device: a tap brings one back. */
export function openSnapshots(services: BackupViewServices): void {
  const { autoBackup } = services.backups;
  const { chooseSnapshotToRestore: title, deleteSnapshotQuestion: question } = allTexts.value;
  const openFolder = () => autoBackup.openFolder();
  const kind = { openFolder, prefixes: backupPrefixes.snapshot, isSnapshot: true, owner: autoBackup };
  openFiles(services, { ...kind, title, question });
}

/** Every backup in the user's folder, also those saved there by hand or by another device. */
export function openBackupFiles(services: BackupViewServices): void {
  const { autoExport } = services.backups;
  const { backupFiles: title, deleteBackupFileQuestion: question } = allTexts.value;
  const openFolder = () => autoExport.openFolder(true);
  const kind = { openFolder, prefixes: Object.values(backupPrefixes).flat(), isSnapshot: false, owner: autoExport };
  openFiles(services, { ...kind, title, question });
}

interface ListedFiles {
  readonly openFolder: () => Promise<FileFolder>;
  readonly prefixes: readonly string[];
  readonly isSnapshot: boolean;
  readonly owner: ScheduledBackups;
  readonly title: string;
  /** Before one is deleted. */
  readonly question: string;
}

function openFiles(services: BackupViewServices, files: ListedFiles): void {
  const { navigator, backups, clock } = services;
  const { title, question, isSnapshot, owner } = files;
  const list = new BackupFileList({ ...files, readPreview: (file) => backups.readPreview(file) });
  const choose = (file: ListedBackup, preview: CardsBackupPreview) => {
    void restore(services, { preview, file, isSnapshot }, () => list.read(file.name));
  };
  const askToDelete = async (file: ListedBackup) => {
    const t = allTexts.value;
    const message = `${backupLabel(file)}\n\n${t.commonCannotBeUndone}`;
    const confirmation = { icon: trash, title: question, message, confirmLabel: t.commonDelete };
    if (!(await confirmDestructiveAction(navigator, confirmation))) return;
    try {
      await list.delete(file.name);
      void owner.countFiles();
    } catch (error) {
      showTransientMessage(errorText(error));
    }
  };
  owner.areShown = true;
  const closed = navigator.push(
    (page) => (
      <BackupFilesSheet
        title={title}
        list={list}
        now={clock.now()}
        onChoose={choose}
        onDelete={(file) => void askToDelete(file)}
        onClose={() => page.close()}
      />
    ),
    'sheet',
  );
  void closed.then(() => {
    owner.areShown = false;
  });
}

/** Shows what is in a backup, asks how to bring it in, and does that. */
async function restore(
  services: BackupViewServices,
  choice: BackupChoice,
  readFile: () => Promise<Blob>,
): Promise<void> {
  const { backups, navigator, sync, restart } = services;
  const mode = await askImportMode(navigator, choice);
  if (!mode) return;
  const { preview, isSnapshot = false } = choice;
  const about = { mode, isSnapshot, isBundle: preview.isBundle, hadSync: sync.isConfigured };
  await runWithProgress(services, {
    title: allTexts.value.restoreBackup,
    workText: allTexts.value.backupRestoring,
    work: async (onPart) => {
      const restored = { ...(await backups.restore(await readFile(), mode, onPart)), ...about };
      if (mode === 'merge') return restored;
      restart(restored);
      return new Promise<never>(() => {}); // Nothing can be tapped until this page is gone.
    },
    successText: restoredText,
    failureText: (error) => allTexts.value.importFailed(asSentence(backupErrorText(error))),
  });
}

function asSentence(text: string): string {
  return /[.!?…。！？।]$/.test(text) ? text : `${text}.`;
}
