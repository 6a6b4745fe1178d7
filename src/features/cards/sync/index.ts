export { BlobPresence } from './BlobPresence';
export { BlobTransferState } from './BlobTransferState';
export { BlobTransfers } from './BlobTransfers';
export { CardsCloudBackends } from './CardsCloudBackends';
export { nativeSyncChannel } from './CardsCloudKitNativeBridge';
export { CardsSyncCoordinator } from './CardsSyncCoordinator';
export { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
export { CardsWebDavRemote } from './CardsWebDavRemote';
export type { CloudMaintenance } from './CloudBackends';
export { cloudAccount } from './cloudAccount';
export type { CardsSyncEvent } from './SyncEventLog';
export { SyncFiles } from './SyncFiles';
export { SyncSchedule } from './SyncSchedule';
export type { CardsSyncRunProgress, SyncService } from './SyncService';
export { openSync } from './SyncSheet';
export { type SyncConnection, SyncState } from './SyncState';
export {
  fetchSeen,
  missingFileText,
  type ShownTransfer,
  shownTransfers,
  transferFiles,
  transferOf,
  withPercentage,
} from './shownTransfers';
export { describeSyncIssue, syncProgressText, syncStandstill, syncSummary } from './syncSummary';
export { untilOthersWereHeard } from './untilOthersWereHeard';
export { withOtherDevices } from './withOtherDevices';
