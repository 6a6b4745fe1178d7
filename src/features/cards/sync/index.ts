export { CardsCloudBackends } from './cloud/CardsCloudBackends';
export { nativeSyncChannel } from './cloud/CardsCloudKitNativeBridge';
export { CardsWebDavRemote } from './folder/CardsWebDavRemote';
export { openSync } from './pages/SyncSheet';
export { type SyncConnection, SyncState } from './pages/SyncState';
export {
  fetchSeen,
  missingFileText,
  type ShownTransfer,
  shownTransfers,
  transferFiles,
  transferOf,
  withPercentage,
} from './pages/shownTransfers';
export { describeSyncIssue, syncProgressText, syncStandstill, syncSummary } from './pages/syncSummary';
export { untilOthersWereHeard } from './pages/untilOthersWereHeard';
export { withOtherDevices } from './pages/withOtherDevices';
export type { CloudMaintenance } from './remote/CloudBackends';
export { cloudAccount } from './remote/cloudAccount';
export type { CardsSyncEvent } from './remote/SyncEventLog';
export type { CardsSyncRunProgress, SyncService } from './remote/SyncService';
export { CardsSyncCoordinator } from './runs/CardsSyncCoordinator';
export { SyncSchedule } from './runs/SyncSchedule';
export { CardsSyncSettingsStore } from './settings/CardsSyncSettingsStore';
export { BlobPresence } from './transfers/BlobPresence';
export { BlobTransferState } from './transfers/BlobTransferState';
export { BlobTransfers } from './transfers/BlobTransfers';
export { SyncFiles } from './transfers/SyncFiles';
