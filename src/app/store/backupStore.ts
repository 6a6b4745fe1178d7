export { BackupStore } from '#features/cards/backup';
