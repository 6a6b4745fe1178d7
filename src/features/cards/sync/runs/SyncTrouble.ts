import { errorText } from '#platform';
import { isAccountFailure } from '../remote/cloudFailure';
import { isFailure } from '../remote/isFailure';
import { retryDelayMicros } from '../remote/retryDelayMicros';
import { RemoteFailure } from '../remote/SyncRemote';
import type { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { SyncPause } from './SyncPause';
import type { SyncConnectServices, SyncSessions } from './SyncSessions';

/** After more failures than these without an answer, the next try waits no longer than after these. */
const mostUnanswered = 3;

/**
 * What went wrong with the server, whoever had asked it. The user reads it until a whole run went well, and whatever
 * comes next waits as long as that makes sense.
 */
export class SyncTrouble {
  private readonly pause: SyncPause;
  /** In a row. */
  private failures = 0;
  private failedAtMicros = 0;
  private isUnanswered = false;

  constructor(
    private readonly services: Pick<SyncConnectServices, 'clock' | 'preferences' | 'settings'>,
    private readonly sessions: SyncSessions,
  ) {
    this.pause = new SyncPause(services.preferences, services.clock);
  }

  get isKnown(): boolean {
    return this.services.settings.status.lastError !== null;
  }

  /** Whether what failed may be tried again. */
  get isRetryDue(): boolean {
    const age = this.services.clock.now().micros - this.failedAtMicros;
    // A line may be good again at any moment, and without an answer not even looks are made meanwhile.
    const failures = this.isUnanswered ? Math.min(this.failures, mostUnanswered) : this.failures;
    return age < 0 || age >= retryDelayMicros(failures);
  }

  /** Whether not even a look makes sense. */
  get isServerLeftAlone(): boolean {
    return this.pauseMillis > 0 || (this.isUnanswered && !this.isRetryDue);
  }

  /** How long even a run has to wait. */
  get pauseMillis(): number {
    return this.pause.remainingMillis;
  }

  /** Whoever asks for a run may just have signed in, or made room. */
  noteWish(): void {
    if (isForUser(this.services.settings.status.lastError ?? '')) this.pause.end();
  }

  /** `hasBegun`: the server had answered before in the same run. */
  async note(error: unknown, connected: CardsSyncSettings, hasBegun: boolean): Promise<void> {
    const { settings, clock } = this.services;
    const [{ failingSince }, now] = [settings.status, clock.now()];
    const isPast = failingSince && failingSince.micros < now.micros; // The clock may have been ahead.
    settings.updateStatus({ lastError: errorText(error), failingSince: isPast ? failingSince : now });
    const failures = this.failures + 1;
    const pauseMillis = await this.sessions.pauseMillisAfter(error, connected, failures);
    if (pauseMillis !== null) this.pause.begin(pauseMillis);
    if (isFailure(error, 'later')) return;
    // Where already the first request fails, the first good look shows that all may work again. A folder that is gone
    // looks like an empty one.
    const isCutOff = !hasBegun && pauseMillis === null && error instanceof RemoteFailure && error.kind !== 'missing';
    this.failures = isCutOff ? 0 : failures;
    this.failedAtMicros = clock.now().micros;
    this.isUnanswered = isFailure(error, 'offline');
  }

  /** After a whole run. A pause that the server asked for meanwhile, because of many files, stays. */
  noteSuccess(): void {
    if (this.pauseMillis > 0) return;
    this.end();
    this.services.settings.updateStatus({ lastError: null, failingSince: null });
  }

  /** What was in the way may be gone. */
  end(): void {
    this.pause.end();
    this.failures = 0;
  }
}

/** Only the user can do something about it. */
const isForUser = (message: string) => isAccountFailure(message) || /\((401|403|Digest)\)/.test(message);
