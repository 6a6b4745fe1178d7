import { signal } from '@preact/signals';
import type { Clock, Lifecycle, Preferences } from '#platform';
import type { AppLockController } from './AppLockController';
import { isAppLockOn } from './isAppLockOn';

declare global {
  /** What the user typed while the first frame showed the lock. */
  var earlyDigits: string | undefined;
}

export const fetchLock = () => import('./putUpLock');

export interface AppLockGateServices {
  readonly preferences: Preferences;
  readonly clock: Clock;
  readonly lifecycle: Lifecycle;
}

/** Stands between the user and the notes. While the lock is off, all else about it is fetched by its settings only. */
export class AppLockGate {
  readonly isLocked = signal(false);
  private readonly session = new AbortController();
  private controller: Promise<AppLockController> | undefined;

  constructor(private readonly services: AppLockGateServices) {}

  get isOn(): boolean {
    return isAppLockOn(this.services.preferences);
  }

  /** From then on the lock follows the user out of the app and back. */
  loadController(): Promise<AppLockController> {
    this.controller ??= fetchLock().then(
      ({ putUpLock }) => putUpLock(this.services, this.isLocked, this.session.signal),
      (error) => {
        this.controller = undefined; // The next try may succeed.
        throw error;
      },
    );
    return this.controller;
  }

  /** Resolves once the notes may be shown. */
  async pass(): Promise<void> {
    if (!this.isOn) return;
    await this.loadController();
    await new Promise<void>((resolve) => {
      this.isLocked.subscribe((isLocked) => {
        if (!isLocked) resolve();
      });
    });
  }

  /** Takes the lock screen away, because the notes are gone, too. */
  end(): void {
    this.session.abort();
  }
}
