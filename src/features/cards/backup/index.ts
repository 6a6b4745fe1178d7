export { BackupController } from './BackupController';
export type {} from './BackupEngine';
export { BackupRows } from './BackupRows';
export { BackupStore } from './BackupStore';
export type { BackupViewServices } from './BackupViewServices';
export { CardsBackupService } from './CardsBackupService';
export { removeLeftovers } from './removeLeftovers';
export { runDueBackups } from './runDueBackups';
export { type RestoredBackup, showRestored } from './showRestored';
