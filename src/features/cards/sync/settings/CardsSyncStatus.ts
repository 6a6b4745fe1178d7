import type { Time } from '#platform';

/** What the last runs left behind; null where there is nothing to tell. */
export interface CardsSyncStatus {
  readonly lastSyncedAt: Time | null;
  readonly lastPushedAt: Time | null;
  readonly lastPulledAt: Time | null;
  /** Until a whole run went well, whoever asked the server; the two below tell in which direction a run failed. */
  readonly lastError: string | null;
  /** When a run failed for the first time since a whole one went well. */
  readonly failingSince: Time | null;
  readonly lastPushError: string | null;
  readonly lastPullError: string | null;
  /** What is missing, for example of another device, though the run went well. */
  readonly lastWarning: string | null;
}
