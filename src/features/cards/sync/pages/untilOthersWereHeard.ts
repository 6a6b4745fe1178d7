import { computed } from '@preact/signals';
import { type Clock, dayMillis } from '#platform';
import type { SyncState } from './SyncState';

const patienceMicros = 7 * dayMillis * 1000;

/**
 * Resolves after the first look at what other devices changed since the start: a note may have been taken out of the trash
 * there. For a server that was out of reach for a week, nothing waits.
 */
export async function untilOthersWereHeard(
  sync: Pick<SyncState, 'settings' | 'status'>,
  clock: Clock,
  signal: AbortSignal,
): Promise<void> {
  const startedAt = clock.now().micros;
  const wereHeard = computed(() => {
    const heardAt = sync.status.lastPulledAt?.micros ?? 0;
    return !sync.settings.enabled || heardAt >= startedAt || startedAt - heardAt > patienceMicros;
  });
  await new Promise<void>((resolve) => {
    const stop = wereHeard.subscribe((isSo) => isSo && resolve());
    signal.addEventListener('abort', stop);
  });
}
