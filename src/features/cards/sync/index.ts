export { CardsSyncSettings } from './CardsSyncSettings';
export { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
export type { CardsSyncRunProgress, SyncService } from './SyncService';
