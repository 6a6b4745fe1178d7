import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { dayMillis, FixedClock, nextTask } from '#platform';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { CardsSyncStatus } from '../settings/CardsSyncStatus';
import { untilOthersWereHeard } from './untilOthersWereHeard';

const start = Date.parse('2026-03-31T08:00:00Z') * 1000;
const dayMicros = 1000 * dayMillis;

test.each([
  ['waits for the first look since the start', 4, true, false],
  ['waits no longer than a week for a server', 8, true, true],
  ['waits for nobody while synchronisation is off', 4, false, true],
])('emptying the trash %s', async (_, daysSinceLook, enabled, isDueAtOnce) => {
  const lastPulledAt = signal({ micros: start - daysSinceLook * dayMicros, isUtc: false });
  const sync = {
    settings: { ...CardsSyncSettings.none, enabled },
    get status() {
      return { lastPulledAt: lastPulledAt.value } as CardsSyncStatus;
    },
  };
  const goOn = vi.fn();
  void untilOthersWereHeard(sync, new FixedClock(start), new AbortController().signal).then(goOn);
  await nextTask();
  expect(goOn).toHaveBeenCalledTimes(isDueAtOnce ? 1 : 0);
  lastPulledAt.value = { micros: start + 4_000_000, isUtc: false };
  await expect.poll(() => goOn).toHaveBeenCalledOnce();
});
