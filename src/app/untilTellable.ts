import type { ReadonlySignal } from '@preact/signals';
import type { AppLockGate } from '#features/app_lock';
import type { Lifecycle } from '#platform';
import { isMessageShown, isWriting, type Navigator } from '#ui_kit';

interface Surroundings {
  readonly appLock: Pick<AppLockGate, 'isLocked'>;
  readonly lifecycle: Lifecycle;
  readonly navigator: Pick<Navigator, 'layers'>;
}

const pauseMillis = 1000;
let lastTurn: Promise<unknown> = Promise.resolve();

/**
 * All that the app says by itself waits here: first for a reason, then for its turn, one at a time, until nothing lies over
 * the home page and nobody writes. Show it at once then. False when there is nothing to tell any more, or another tab has
 * the notes.
 */
export async function untilTellable(
  reason: ReadonlySignal<unknown>,
  surroundings: Surroundings,
  signal: AbortSignal,
): Promise<boolean> {
  let stop = () => {};
  await new Promise<void>((resolve) => {
    stop = reason.subscribe((value) => value && resolve());
    signal.addEventListener('abort', () => resolve());
  });
  stop();
  const turn = lastTurn.then(async () => {
    while (!signal.aborted && !isUserFree(surroundings)) await pause();
  });
  lastTurn = turn.then(pause); // By then this one is shown, and the next sees it.
  await turn;
  return !signal.aborted && !!reason.value;
}

function isUserFree({ appLock, lifecycle, navigator }: Surroundings): boolean {
  const isAtHome = navigator.layers.value.length === 1;
  const isLooking = lifecycle.isInForeground.value && !appLock.isLocked.value;
  return isAtHome && isLooking && !isMessageShown() && !isWriting();
}

const pause = () => new Promise((resolve) => setTimeout(resolve, pauseMillis));
