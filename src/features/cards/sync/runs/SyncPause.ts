import { sharedKeys } from '#features/cards/core';
import { type Clock, formatTime, minuteMillis, type Preferences, parseTime } from '#platform';
import { isFailure } from '../remote/isFailure';
import { retryDelayMicros } from '../remote/retryDelayMicros';

const untilKey = sharedKeys.syncBlockedUntil;
const sinceKey = 'cards_webdav_sync_blocked_since_v1';

/**
 * How long to leave a server alone after so many failures in a row, as far as that makes sense; null to go on. Some shut
 * out a whole household that repeats a wrong password.
 */
export function serverPauseMillis(error: unknown, failures: number): number | null {
  const isRefused = isFailure(error, 'login');
  if (!isRefused && !isFailure(error, 'later')) return null;
  const least = isRefused ? retryDelayMicros(failures) / 1000 : 5 * minuteMillis;
  return Math.min(Math.max(least, error.retryAfterMillis ?? 0), 60 * minuteMillis);
}

/** The time for which a server is left alone. It outlasts the app. */
export class SyncPause {
  constructor(
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {}

  begin(millis: number): void {
    const { micros } = this.clock.now();
    this.preferences.setText(sinceKey, formatTime({ micros, isUtc: false }));
    this.preferences.setText(untilKey, formatTime({ micros: micros + millis * 1000, isUtc: false }));
  }

  end(): void {
    for (const key of [untilKey, sinceKey]) this.preferences.remove(key);
  }

  /** 0 when there is none. */
  get remainingMillis(): number {
    const [since, until] = [sinceKey, untilKey].map((key) => parseTime(this.preferences.getText(key) ?? ''));
    const { micros } = this.clock.now();
    const isSetBack = since && micros < since.micros;
    return until && !isSetBack ? Math.max(0, (until.micros - micros) / 1000) : 0;
  }
}
