import { signal } from '@preact/signals';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openMemorySql, type Preferences, PreferencesTable, StoredPreferences, SystemClock } from '#platform';
import { AppLockController } from './AppLockController';

const passcode = '204681';
const second = 1000;
const minute = 60 * second;
const noon = Date.UTC(2026, 2, 5, 12);

let preferences: Preferences;
let isInForeground = signal(true);
let stop = () => {};

beforeEach(async () => {
  vi.useFakeTimers({ now: noon });
  preferences = new PreferencesTable(await openMemorySql());
  const lock = start();
  await lock.setPasscode(passcode);
  lock.setEnabled(true);
});

afterEach(() => {
  stop();
  vi.useRealTimers();
});

/** The app as it starts; an earlier run ends. */
function start(): AppLockController {
  stop();
  isInForeground = signal(true);
  const biometrics = { isAvailable: async () => false, enrol: async () => null, verify: async () => false };
  const lock = new AppLockController({
    preferences,
    clock: new SystemClock(),
    lifecycle: { isInForeground },
    biometrics,
  });
  stop = lock.start();
  return lock;
}

async function startOpen(): Promise<AppLockController> {
  const lock = start();
  expect(lock.isLocked.value).toBe(true);
  expect(await lock.verifyPasscode(passcode)).toBe(true);
  lock.unlock();
  return lock;
}

function leaveFor(millis: number): void {
  isInForeground.value = false;
  vi.advanceTimersByTime(millis);
  isInForeground.value = true;
}

test.each([
  [30, 29.9 * second, false],
  [30, 30 * second, true],
  [300, 299 * second, false],
  [0, 1, true],
])('with %i seconds of grace, coming back after %i ms finds it locked: %s', async (grace, away, isLocked) => {
  const lock = await startOpen();
  lock.setGracePeriodSeconds(grace);
  leaveFor(away);
  expect(lock.isLocked.value).toBe(isLocked);
  expect(lock.lateReturns.value).toBe(isLocked ? 1 : 0);
});

test('it is locked from the moment of leaving, and a late return stays late', async () => {
  const lock = await startOpen();
  isInForeground.value = false;
  expect(lock.isLocked.value).toBe(true);
  vi.advanceTimersByTime(minute);
  isInForeground.value = true;
  leaveFor(second);
  expect(lock.isLocked.value).toBe(true);
});

test('what was locked by hand is not opened by leaving and coming back', async () => {
  const lock = await startOpen();
  leaveFor(5 * second);
  lock.lock();
  leaveFor(5 * second);
  expect(lock.isLocked.value).toBe(true);
});

test('a clock that was set back opens nothing, also when the phone slept before', async () => {
  const lock = await startOpen();
  isInForeground.value = false;
  vi.setSystemTime(noon + 60 * minute); // Asleep: only the clock goes on.
  vi.advanceTimersByTime(2 * second);
  vi.setSystemTime(noon + second);
  isInForeground.value = true;
  expect(lock.isLocked.value).toBe(true);
});

async function fail(lock: AppLockController, times = 1): Promise<void> {
  for (let time = 0; time < times; time++) expect(await lock.verifyPasscode('999999')).toBe(false);
}

test('from the fifth wrong passcode on each one costs more time, also after a restart', async () => {
  let lock = start();
  await fail(lock, 4);
  expect(lock.lockout.secondsLeft.value).toBe(0);
  for (const seconds of [30, 60, 300, 900, 900]) {
    await fail(lock);
    expect(lock.lockout.secondsLeft.value).toBe(seconds);
    expect(await lock.verifyPasscode(passcode)).toBe(false); // Refused, and not counted.
    lock = start();
    expect(lock.lockout.secondsLeft.value).toBe(seconds);
    vi.advanceTimersByTime(seconds * second);
    expect(lock.lockout.secondsLeft.value).toBe(0);
  }
  expect(await lock.verifyPasscode(passcode)).toBe(true);
  await fail(lock, 4);
  expect(lock.lockout.secondsLeft.value).toBe(0);
});

test.each([
  ['in the same run', () => undefined],
  ['after a restart', start],
])('no wait grows when the clock is set back, %s', async (_, restart) => {
  let lock = start();
  await fail(lock, 5);
  vi.setSystemTime(noon - 600 * minute);
  lock = restart() ?? lock;
  expect(lock.lockout.secondsLeft.value).toBe(30);
  vi.advanceTimersByTime(30 * second);
  expect(lock.lockout.secondsLeft.value).toBe(0);
});

test('without a passcode nothing is locked, and the lock cannot be switched on', () => {
  preferences.remove('app_lock_passcode_salt_v1');
  const lock = start();
  expect([lock.enabled, lock.isLocked.value]).toEqual([false, false]);
  expect(() => lock.setEnabled(true)).toThrow('Passcode must be set');
});

test('a passcode is stored in one step, so that ending the app in between locks nobody out', async () => {
  const steps: string[][] = [];
  preferences = new StoredPreferences(preferences.entries(''), async (changes) => void steps.push([...changes.keys()]));
  await start().setPasscode('135790');
  expect(steps).toContainEqual(['app_lock_passcode_salt_v1', 'app_lock_passcode_hash_v1']);
});

test('a lock that an earlier version stored stays on after an update', async () => {
  const stored = new PreferencesTable(await openMemorySql());
  stored.setBoolean('app_lock_enabled_v1', true);
  stored.setText('app_lock_passcode_salt_v1', 'A'.repeat(32));
  stored.setText('app_lock_passcode_hash_v1', '078a52e32da6b9d5ff22edd389073c847853975d597aa599cd239d0f35e0f0e9');
  stored.setInteger('app_lock_grace_period_seconds_v1', 90);
  stored.setInteger('app_lock_failed_attempts_v1', 5);
  stored.setText('app_lock_locked_until_v1', '2026-03-05T00:00:00.000'); // Over long ago.
  preferences = stored;
  const lock = await startOpen();
  expect(lock.gracePeriodSeconds).toBe(90);
  expect(stored.has('app_lock_locked_until_v1')).toBe(false);
});
