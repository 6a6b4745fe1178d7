import { relativeTimeLabel, type Texts, texts } from '#l10n';
import type { Time } from '#platform';
import type { BlobTransferState } from './BlobTransferState';
import type { CardsSyncRunProgress } from './SyncService';
import type { SyncState } from './SyncState';

const reasons = {
  network: 'webdavErrorNetwork',
  timeout: 'webdavErrorTimeout',
  certificate: 'webdavErrorCertificate',
  Digest: 'calendarLoginUnsupported',
  401: 'webdavErrorAuthentication',
  403: 'webdavErrorForbidden',
  404: 'webdavErrorRootNotFound',
  405: 'webdavErrorRootNotFound',
  429: 'pleaseTryAgainLater',
  503: 'pleaseTryAgainLater',
  507: 'cloudStorageFull',
} as const satisfies Readonly<Record<string, keyof Texts>>;
const longest = 140;

/** A stored failure in the user's language where it is a known one. */
export function describeSyncIssue(message: string): string {
  const [, reason = ''] = /\((\w+)\)/.exec(message) ?? [];
  if (reason in reasons) return texts.value[reasons[reason as keyof typeof reasons]];
  const text = message.replace(/\s+/g, ' ').trim();
  return text.length > longest ? `${text.slice(0, longest - 3)}...` : text;
}

/** Each stage owns a part of the way. */
const spans: Partial<Record<CardsSyncRunProgress['stage'], readonly [number, number]>> = {
  preparing: [3, 8],
  bootstrapping: [8, 20],
  pushing: [20, 55],
  pulling: [62, 92],
};

/** Null while nothing runs. */
export function syncProgressText({ stage, completed, total, transfers }: CardsSyncRunProgress): string | null {
  const span = spans[stage];
  if (!span) return null;
  const t = texts.value;
  const pushing = transfers === 'uploading' ? t.uploadingAttachments : t.syncUploadingLocalChanges;
  const fetching = total ? t.syncDownloadingRemoteChanges : t.checkingCloudUpdates;
  const pulling = transfers === 'downloading' ? t.downloadingAttachments : fetching;
  const label = withoutDots(stage === 'pushing' ? pushing : stage === 'pulling' ? pulling : t.syncPreparing);
  if (!total || completed === null) return label;
  const part = Math.min(1, Math.max(0, completed / total));
  return `${label} · ${Math.round(span[0] + (span[1] - span[0]) * part)}%`;
}

const withoutDots = (text: string) => text.replace(/(\.{3}|…)$/, '').trim();

/** The files that come and go between the runs; null when all are where they belong, or wait for another device. */
function transferText({ batch, failedUploads, failedDownloads }: BlobTransferState): string | null {
  const t = texts.value;
  if (batch) {
    const label = withoutDots(batch.direction === 'uploading' ? t.uploadingAttachments : t.downloadingAttachments);
    return `${label} · ${Math.round((batch.completed / batch.hashes.length) * 100)}%`;
  }
  const failures = failedUploads.size + failedDownloads.size;
  return failures > 0 ? t.syncCompleteAttachmentsNeedAttention(failures) : null;
}

/** How synchronisation stands, in one line. */
export function syncSummary(sync: SyncState, now: Time): string {
  const t = texts.value;
  if (!sync.isConfigured) return t.syncNotSetUp;
  if (!sync.isOn) return t.statusPaused;
  const running = syncProgressText(sync.progress.value);
  if (running) return running;
  const issue = syncIssue(sync);
  if (issue) return issue;
  const transfers = transferText(sync.transfers.value);
  if (transfers) return transfers;
  const { lastSyncedAt, lastWarning } = sync.status;
  const label = lastWarning ? t.syncedWithWarnings : t.synced;
  return lastSyncedAt ? `${label} · ${relativeTimeLabel(lastSyncedAt, now)}` : t.configured;
}

export function syncIssue({ status }: SyncState): string | null {
  const message = [status.lastPushError, status.lastPullError, status.lastError].find((text) => text?.trim());
  return message ? describeSyncIssue(message) : null;
}
