import type { Time } from '#platform';

/** What the last runs left behind; null where there is nothing to tell. */
export interface CardsSyncStatus {
  readonly lastSyncedAt: Time | null;
  readonly lastPushedAt: Time | null;
  readonly lastPulledAt: Time | null;
  readonly lastError: string | null;
  readonly lastPushError: string | null;
  readonly lastPullError: string | null;
  readonly lastWarning: string | null;
}
