import fc from 'fast-check';
import { expect } from 'vitest';
import {
  type CardsSyncOperation,
  findLostChanges,
  pick,
  type RandomStep,
  takeStep,
  testRandomActions,
} from '#features/cards/core';
import { memoryFolder, OpfsFileStore, openMemorySql, type Sql } from '#platform';
import type { CardsSyncBackend } from '../settings/CardsSyncSettings';
import { remoteFaults } from './TestFaultyRemote';
import { FakeNativeShell, TestNativeCloud } from './TestNativeCloud';
import { TestSyncDevice } from './TestSyncDevice';
import { serverHabits, TestSyncServer } from './TestSyncServer';

const syncActions: Readonly<
  Record<string, (device: TestSyncDevice, a: number, b: number, server: TestSyncServer) => Promise<unknown>>
> = {
  sync: (device) => device.sync(),
  push: (device) => device.sync({ pulls: false }),
  syncBadly: async (device, a, b) => {
    device.failAfter(b % 12, pick(remoteFaults, a) ?? 'offline');
    await device.sync().finally(() => device.heal());
  },
  /** The app ends between two requests, or while one is under way. */
  crash: async (device, a, b) => {
    device.failAfter(b % 12, pick(['offline', 'answerLost', 'halfWritten'] as const, a) ?? 'offline');
    await device.sync().catch(() => {});
    device.heal();
    await device.start();
  },
  /** Another tab takes over while a request of this one is on its way. */
  takeOver: async (device, a, b) => {
    const { held, arrive } = device.remote.holdAfter(b % 12);
    await Promise.race([held, device.sync()]).finally(() => device.remote.heal());
    await device.start();
    if (a % 2 === 0) await device.sync();
    await arrive();
  },
  /** Its user decides for the platform's cloud, or against it. */
  changeBackend: async (device, a, b) => {
    device.shell.hasRecords ||= b % 2 === 0; // After an update of its system.
    await device.start({ backend: backendOf(a) });
  },
  clearServer: async (_device, _a, _b, server) => server.clear(),
  /** A user far away, or a phone that lost its time. */
  setClockOff: async (device, a) => device.clock.advance(a % 2 === 0 ? 3600 : -3600),
};

const backendOf = (number: number) => (number % 2 === 0 ? 'cloudKit' : 'webDav');

const userActions = Object.keys(testRandomActions).filter(
  (action) => action !== 'typeAndRestart' && action !== 'setClock',
);
const badly = [
  'syncBadly',
  'syncBadly',
  'syncBadly',
  'crash',
  'crash',
  'takeOver',
  'takeOver',
  'setClockOff',
  'clearServer',
];
// Cards that some delete while others write in them need many steps of these few kinds.
const contests = ['write', 'write', 'edit', 'edit', 'rename', 'erase', 'trash', 'deleteForEver'];
const contesting = ['create', ...contests, ...contests, ...contests];
const stepOf = (actions: readonly string[], faults: readonly string[]) =>
  fc.record({
    device: fc.nat(1000),
    action: fc.oneof(
      { weight: 70, arbitrary: fc.constantFrom(...actions) },
      { weight: 25, arbitrary: fc.constantFrom('sync', 'sync', 'push') },
      { weight: 5, arbitrary: fc.constantFrom(...faults) },
    ),
    a: fc.nat(1000),
    b: fc.nat(1000),
  });

/** Always the same thousand steps for the same seed. */
export function stepsOf(seed: number, hasCloud = false): readonly RandomStep[] {
  const faults = hasCloud ? [...badly, 'changeBackend', 'changeBackend'] : badly;
  const step = stepOf(seed % 2 === 0 ? contesting : userActions, faults);
  const steps = fc.noBias(fc.array(step, { minLength: 1000, maxLength: 1000, size: 'max' }));
  return fc.sample(steps, { seed, numRuns: 1 })[0] ?? [];
}

async function run(
  steps: readonly RandomStep[],
  databases: readonly Sql[],
  server: TestSyncServer,
  finalBackend: CardsSyncBackend | null,
  areOld: boolean,
): Promise<void> {
  const files = await OpfsFileStore.open(memoryFolder());
  const devices = databases.map((sql, number) => new TestSyncDevice(sql, number, server, files));
  const cloud = new TestNativeCloud();
  for (const [number, device] of devices.entries()) {
    device.shell = new FakeNativeShell(cloud);
    device.shell.hasRecords = !areOld;
    await device.start(finalBackend ? { backend: backendOf(number) } : {});
  }
  const sent: CardsSyncOperation[] = [];
  const changes: CardsSyncOperation[] = [];
  const sending = async <T>(device: TestSyncDevice, work: () => Promise<T>): Promise<T> => {
    const waiting = device.store.exchange.listPendingOperations(10_000);
    try {
      return await work();
    } finally {
      const left = new Set(device.store.exchange.listPendingIds());
      const gone = waiting.filter(({ opId }) => !left.has(opId));
      sent.push(...gone);
      changes.push(...device.changesBehind(gone));
    }
  };
  for (const step of steps) {
    const { device: number, action, a, b } = step;
    const device = pick(devices, number);
    if (!device) continue;
    device.clock.advance(b % 7);
    device.coordinator.trouble.end();
    const sync = syncActions[action];
    if (sync) await sending(device, () => sync(device, a, b, server)).catch(() => {});
    else takeStep(device, step);
  }
  for (const device of finalBackend ? devices : []) {
    device.shell.hasRecords = true;
    await device.start({ backend: finalBackend ?? 'webDav' });
  }
  let isSettled = false;
  for (let round = 1; !isSettled; round++) {
    expect(round).toBeLessThan(12);
    isSettled = !finalBackend || round > 1; // Where a device begins, it may have something for those before it.
    for (const device of devices) {
      device.clock.advance(25 * 3600);
      if (device.store.exchange.listPendingIds().length > 0) isSettled = false; // Others have yet to hear of it.
      // One may still have to mend what another cannot read.
      const hasArrivals = await sending(device, () => device.sync({ readsAllHeads: true })).catch(() => true);
      if (hasArrivals) isSettled = false;
    }
  }
  const [first, ...others] = devices;
  if (!first) return;
  for (const device of others) expect(device.shared()).toEqual(first.shared());
  const itemIds = first.shared().cards.flatMap(({ items }) => items.map(({ id }) => id));
  expect(itemIds.toSorted(), 'each item in one card').toEqual([...new Set(itemIds)].toSorted());
  for (const made of [sent, changes]) expect(findLostChanges(made, devices, sent)).toEqual([]);
}

/** With the platform's cloud, some devices begin there and all end at one place. */
export async function failureOf(steps: readonly RandomStep[], seed: number, hasCloud = false): Promise<unknown> {
  const databases: Sql[] = [];
  try {
    for (let number = 0; number < 3 + (seed % 3); number++) databases.push(await openMemorySql());
    await run(
      steps,
      databases,
      new TestSyncServer(pick(serverHabits, Math.floor(seed / 3))),
      hasCloud ? backendOf(seed) : null,
      seed % 4 > 1,
    );
    return null;
  } catch (error) {
    return error;
  } finally {
    await null; // Written settings are still being announced.
    for (const sql of databases) sql.close();
  }
}

/** Leaves out what the failure does not need. */
export async function shortened(
  steps: readonly RandomStep[],
  fails: (steps: readonly RandomStep[]) => Promise<boolean>,
): Promise<readonly RandomStep[]> {
  let shortest = steps;
  for (let size = Math.ceil(steps.length / 2); size > 0; ) {
    const { length } = shortest;
    for (let start = length - size; start > -size; start -= size) {
      const rest = shortest.filter((_, place) => place < start || place >= start + size);
      if (await fails(rest)) shortest = rest;
    }
    if (size > 1) size = Math.ceil(size / 2);
    else if (shortest.length === length) size = 0;
  }
  return shortest;
}
