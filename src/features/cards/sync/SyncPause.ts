import { type Clock, formatTime, type Preferences, parseTime } from '#platform';

const key = 'cards_webdav_sync_blocked_until_v1';
const usualMicros = 5 * 60_000_000;
const longestMicros = 3_600_000_000;

/** The time for which a server wants to be left alone. It outlasts the app. */
export class SyncPause {
  constructor(
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {}

  begin(wantedMillis: number | null): void {
    const micros = Math.min(Math.max(usualMicros, (wantedMillis ?? 0) * 1000), longestMicros);
    this.preferences.setText(key, formatTime({ micros: this.clock.now().micros + micros, isUtc: false }));
  }

  end(): void {
    this.preferences.remove(key);
  }

  /** 0 when there is none. */
  get remainingMillis(): number {
    const until = parseTime(this.preferences.getText(key) ?? '');
    const remaining = until ? until.micros - this.clock.now().micros : 0;
    return remaining > longestMicros ? 0 : Math.max(0, remaining / 1000); // The clock was set back.
  }
}
