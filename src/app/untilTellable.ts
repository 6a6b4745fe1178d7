import type { ReadonlySignal } from '@preact/signals';
import type { AppLockGate } from '#features/app_lock';
import { untilWritingEnds } from '#ui_kit';

/**
 * Waits for a reason to tell something, then until the lock is open and no word is interrupted. False when there is nothing
 * to tell any more, or another tab has the notes.
 */
export async function untilTellable(
  reason: ReadonlySignal<unknown>,
  appLock: Pick<AppLockGate, 'pass'>,
  signal: AbortSignal,
): Promise<boolean> {
  await new Promise<void>((resolve) => {
    const stop = reason.subscribe((value) => value && resolve());
    signal.addEventListener('abort', stop);
  });
  await appLock.pass();
  await untilWritingEnds();
  return !signal.aborted && !!reason.value;
}
