export { BlobTransferState } from './BlobTransferState';
export { CardsSyncSettings } from './CardsSyncSettings';
export { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
export type { CardsSyncRunProgress, SyncService } from './SyncService';
export { openSync, type SyncViewServices } from './SyncSheet';
export { type SyncConnection, SyncState } from './SyncState';
export { syncSummary } from './syncSummary';
