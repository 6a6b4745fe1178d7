import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { StoredPreferences } from '#platform';
import { hideSnackBar, isMessageShown } from '#ui_kit';
import { tellSyncStandstill } from './tellSyncStandstill';
import type { RemindingServices } from './withReminders';

const hourMicros = 3_600_000_000;

test('a standstill is told once a day, and not while it may be over', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('document', { activeElement: null });
  let hours = 1000;
  const sync = {
    isOn: true,
    progress: signal({ stage: 'idle' }),
    status: { lastError: 'Upload failed (401): ', failingSince: { micros: 900 * hourMicros, isUtc: false } },
  };
  const services = {
    sync,
    preferences: new StoredPreferences(new Map(), async () => {}),
    clock: { now: () => ({ micros: hours * hourMicros, isUtc: false }) },
    appLock: { isLocked: signal(false) },
    lifecycle: { isInForeground: signal(true) },
    navigator: { layers: signal([{}]) },
  };
  const session = new AbortController();
  void tellSyncStandstill(services as unknown as RemindingServices, session.signal);
  const toldAfter = async (stage: string, passed = 0) => {
    hours += passed;
    sync.progress.value = { stage };
    await vi.advanceTimersByTimeAsync(2000);
    const isTold = isMessageShown();
    hideSnackBar();
    return isTold;
  };
  expect(await toldAfter('preparing')).toBe(false);
  expect(await toldAfter('failed')).toBe(true);
  expect(await toldAfter('failed', 23)).toBe(false);
  expect(await toldAfter('failed', 2)).toBe(true);
  expect(await toldAfter('completed', 30)).toBe(false);
  sync.status.lastError = 'Upload failed (hostLogin): '; // Which has a message of its own.
  expect(await toldAfter('failed', 30)).toBe(false);
  session.abort();
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
