import fc from 'fast-check';
import { expect, test } from 'vitest';
import {
  type CardsSyncOperation,
  findLostChanges,
  parseSteps,
  pick,
  type RandomStep,
  randomActions,
  textOfSteps,
} from '#features/cards/core';
import { memoryFolder, OpfsFileStore, openMemorySql, type Sql } from '#platform';
import { FakeSyncServer } from './FakeSyncServer';
import { remoteFaults } from './FaultyRemote';
import { SyncingDevice } from './SyncingDevice';

// `CORVELIN_RANDOM_RUNS=500 npx vitest run randomRuns` draws new programs. One that fails is printed in its shortest
// form and joins those that failed once: device, action, and the two numbers that choose what it is done to.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const seed = Number(process.env.CORVELIN_RANDOM_SEED ?? (runs > 0 ? Date.now() % 2 ** 31 : 1));
const failedOnce: readonly string[] = [];

const syncActions: Readonly<Record<string, (device: SyncingDevice, a: number, b: number) => Promise<unknown>>> = {
  sync: (device) => device.sync(),
  push: (device) => device.sync({ pulls: false }),
  syncBadly: async (device, a, b) => {
    device.remote.failAfter(b % 12, pick(remoteFaults, a) ?? 'offline');
    await device.sync().finally(() => device.remote.heal());
  },
  /** The app ends between two requests, or while one is under way. */
  crash: async (device, a, b) => {
    device.remote.failAfter(b % 12, pick(['offline', 'answerLost', 'halfWritten'] as const, a) ?? 'offline');
    await device.sync().catch(() => {});
    device.remote.heal();
    await device.start();
  },
  /** A user far away, or a phone that lost its time. */
  setClockOff: async (device, a) => device.clock.advance(a % 2 === 0 ? 3600 : -3600),
};

const userActions = Object.keys(randomActions).filter((action) => action !== 'typeAndRestart' && action !== 'setClock');
const step = fc.record({
  device: fc.nat(3),
  action: fc.oneof(
    { weight: 70, arbitrary: fc.constantFrom(...userActions) },
    { weight: 25, arbitrary: fc.constantFrom('sync', 'sync', 'push') },
    { weight: 5, arbitrary: fc.constantFrom('syncBadly', 'crash', 'setClockOff') },
  ),
  a: fc.nat(1000),
  b: fc.nat(1000),
});

async function run(steps: readonly RandomStep[], databases: readonly Sql[]): Promise<void> {
  const server = new FakeSyncServer();
  const files = await OpfsFileStore.open(memoryFolder());
  const devices = databases.map((sql, number) => new SyncingDevice(sql, number, server, files));
  for (const device of devices) await device.start();
  const sent: CardsSyncOperation[] = [];
  const sending = async <T>(device: SyncingDevice, work: () => Promise<T>): Promise<T> => {
    const waiting = device.store.exchange.listPendingOperations(10_000);
    try {
      return await work();
    } finally {
      const left = new Set(device.store.exchange.listPendingOperations(10_000).map(({ opId }) => opId));
      sent.push(...waiting.filter(({ opId }) => !left.has(opId)));
    }
  };
  for (const { device: number, action, a, b } of steps) {
    const device = pick(devices, number);
    if (!device) continue;
    device.clock.advance(b % 7);
    const sync = syncActions[action];
    if (sync) await sending(device, () => sync(device, a, b)).catch(() => {});
    else randomActions[action as keyof typeof randomActions](device.store, a, b, device);
  }
  let isSettled = false;
  for (let round = 1; !isSettled; round++) {
    expect(round).toBeLessThan(12);
    isSettled = true;
    for (const device of devices) {
      device.clock.advance(3600);
      // One may still have to mend what another cannot read.
      const hasArrivals = await sending(device, () => device.sync({ readsAllHeads: true })).catch(() => true);
      if (hasArrivals) isSettled = false;
    }
  }
  const [first, ...others] = devices;
  if (!first) return;
  for (const device of others) expect(device.shared()).toEqual(first.shared());
  expect(findLostChanges(sent, first.store)).toEqual([]);
}

test(`devices stay equal over a server that fails now and then (seed ${seed})`, { timeout: 3_600_000 }, async () => {
  const databases: Sql[] = [];
  const programs = fc.array(step, { minLength: 50, maxLength: 400, size: 'max' });
  const property = fc.asyncProperty(programs, async (steps) => {
    for (let count = 0; count < 4; count++) databases.push(await openMemorySql());
    await run(steps, databases);
  });
  const closing = property.afterEach(async () => {
    await null; // Written settings are still being announced.
    for (const sql of databases.splice(0)) sql.close();
  });
  const examples = failedOnce.map((text): [RandomStep[]] => [parseSteps(text)]);
  const result = await fc.check(closing, {
    seed,
    numRuns: examples.length + (runs || 8),
    examples,
    endOnFailure: !runs,
  });
  const [shortest] = result.counterexample ?? [];
  if (result.failed) throw new Error(`Seed ${seed}: ${textOfSteps(shortest ?? [])}`, { cause: result.errorInstance });
});
