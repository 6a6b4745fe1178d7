import { dayMillis, minuteMillis } from '#platform';
import { RemoteFailure, type RemoteFailureKind } from './SyncRemote';

// The shell's texts tell what went wrong; their codes stand there in brackets.
const kinds: readonly (readonly [RegExp, RemoteFailureKind])[] = [
  [/ck_account_unavailable|ck_permission_failure/, 'login'],
  [/ck_quota_exceeded/, 'full'],
  [/retryAfter=|blocked ?temporarily|[ (](503|429)|too many requests|rate limit/i, 'later'],
  [/[ (]404|not found/i, 'missing'],
];

export function cloudFailure(message: string): RemoteFailure {
  const kind = kinds.find(([form]) => form.test(message))?.[1] ?? 'other';
  return new RemoteFailure(kind, message, wantedMillis(message));
}

/** Only the user can do something about it. */
export const isAccountFailure = (message: string) =>
  /ck_account_unavailable|ck_permission_failure|ck_quota_exceeded/.test(message);

const pauseMinutes = [5, 30, 360];

/** For how long to leave the cloud alone after so many failures in a row. */
export function cloudPauseMillis(message: string, failures: number): number {
  if (isAccountFailure(message) || /not available|requires iOS 17/.test(message)) return dayMillis;
  const wanted = wantedMillis(message);
  if (wanted) return Math.min(wanted, dayMillis);
  const minutes = pauseMinutes[Math.max(0, failures - 1)];
  return minutes ? minutes * minuteMillis : dayMillis;
}

function wantedMillis(message: string): number | null {
  const [, seconds] = /retryAfter=([0-9]+(?:\.[0-9]+)?)s/.exec(message) ?? [];
  return seconds ? Math.ceil(Number(seconds) * 1000) : null;
}
