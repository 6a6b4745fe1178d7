import { signal } from '@preact/signals';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newCardMessage, openTestCardStore } from '#features/cards/core';
import { hideSnackBar, isMessageShown } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { tellMissingFiles } from './tellMissingFiles';

beforeEach(() => {
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('document', { activeElement: null });
  vi.useFakeTimers();
});
afterEach(() => {
  hideSnackBar();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('photos that did not come in are told until there was time to read it', async () => {
  const { store, sql, clock } = await openTestCardStore();
  const { id: threadId } = store.createThread({ title: 'Trip' });
  store.beginArriving([newCardMessage({ threadId, contentType: 'image' }, clock.now())]);
  const isToldAfterStart = async () => {
    const services = {
      ...(await openTestCardStore({ sql })),
      appLock: { isLocked: signal(false) },
      lifecycle: { isInForeground: signal(true) },
      navigator: { layers: signal([{}]) },
    } as unknown as ServiceLocator;
    void tellMissingFiles(services, { dispatch: () => {} } as never, new AbortController().signal);
    await vi.advanceTimersByTimeAsync(2000);
    return isMessageShown();
  };
  expect(await isToldAfterStart()).toBe(true);
  hideSnackBar(); // The user opens a note.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await isToldAfterStart()).toBe(true);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await isToldAfterStart()).toBe(false);
});
