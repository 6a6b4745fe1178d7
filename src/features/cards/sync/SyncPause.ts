import { type Clock, formatTime, type Preferences, parseTime } from '#platform';
import { isFailure } from './isFailure';

const untilKey = 'cards_webdav_sync_blocked_until_v1';
const sinceKey = 'cards_webdav_sync_blocked_since_v1';

const minuteMillis = 60_000;

/** How long a server wants to be left alone, as far as that makes sense; null when it does not. */
export function serverPauseMillis(error: unknown): number | null {
  if (!isFailure(error, 'later')) return null;
  return Math.min(Math.max(5 * minuteMillis, error.retryAfterMillis ?? 0), 60 * minuteMillis);
}

/** The time for which a server wants to be left alone. It outlasts the app. */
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
