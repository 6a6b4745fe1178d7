import { afterEach, expect, test, vi } from 'vitest';
import type { LaunchActionBridge } from '#app/launch';
import type { ServiceLocator } from './ServiceLocator';
import { scheduleLaunchTasks } from './scheduleLaunchTasks';

afterEach(() => vi.useRealTimers());

test('reminders ring also when their code comes only after a while without a network, until the tab ends', async () => {
  vi.useFakeTimers();
  const endReminders = vi.fn();
  const startReminders = vi.fn(() => endReminders);
  vi.doMock('./pages', () => ({ startLaunchTasks: () => {} }));
  vi.doMock('./homeWidgets', () => ({ startHomeWidgets: () => () => {} }));
  const fetchCode = vi.fn(async () => ({ startReminders }));
  fetchCode.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  vi.doMock('./withReminders', fetchCode);
  const end = scheduleLaunchTasks({} as ServiceLocator, {} as LaunchActionBridge);
  const rings = async () => {
    await vi.advanceTimersByTimeAsync(30_000);
    expect(startReminders).toHaveBeenCalledOnce();
  };
  await vi.waitFor(rings, { timeout: 20_000 }); // The test tool takes real time to load a file.
  expect(fetchCode).toHaveBeenCalledTimes(2);
  expect(endReminders).not.toHaveBeenCalled();
  end();
  expect(endReminders).toHaveBeenCalledOnce();
});
