import fc from 'fast-check';
import { expect, test } from 'vitest';
import { openMemorySql, type Sql } from '#platform';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import { findLostChanges } from '../testing/findLostChanges';
import { findLostSettings } from '../testing/findLostSettings';
import { TestExchangeDevice } from '../testing/TestExchangeDevice';
import {
  mixed,
  parseSteps,
  pick,
  type RandomStep,
  takeStep,
  testRandomActions,
  textOfSteps,
} from '../testing/testRandomActions';

// `CORVELIN_RANDOM_RUNS=500 npx vitest run exchange` draws new programs. One that fails is printed in its shortest form
// and joins those that failed once: device, action, and the two numbers that choose what it is done to.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const seed = Number(process.env.CORVELIN_RANDOM_SEED ?? (runs > 0 ? Date.now() % 2 ** 31 : 1));
const failedOnce = [
  '1 create, 1 create, 1 send, 0 deliver 1 9, 0 rename 0, 0 rename 1, 1 write, 1 arrange 96000',
  '1 create, 1 create, 1 send, 0 deliver 1 9, 0 typeAndRestart 0, 0 typeAndRestart 1, 1 arrange 96000',
  '1 create, 1 write, 1 write, 1 send, 0 deliver 1 9, 0 edit 0 0, 0 edit 0 1, 1 sortItems 0 1',
  '0 create, 0 write, 0 send, 1 deliver, 0 deleteForEver, 1 rename, 0 send',
  '2 create, 2 send, 1 deliver, 0 deliver, 0 write, 2 rename, 1 deleteForEver, 0 deliver',
  '0 create, 0 trash, 0 send, 1 deliver, 1 write, 1 send, 0 deliver, 1 rename, 0 purge',
  '0 saveTemplate, 1 saveTemplate, 0 send, 1 send',
  '0 create, 0 send, 1 deliver, 2 deliver, 0 write, 0 deleteForEver, 1 deleteForEver, 2 write',
  `3 create 234 749, 3 send 38 164, 0 deliver 743 358, 0 purge 8 418, 0 group 823 168, 3 write 344 309, 3 send 61 509, 
   3 trash 305 765, 3 purge 517 756, 0 send 481 395, 3 deliver 711 560, 0 deleteForEver 454 0, 3 rename 563 733`,
  `3 create 0 0, 3 create 0 0, 3 rename 689 845, 3 send 702 800, 1 deliver 907 33, 3 create 865 571,
   1 write 254 194, 1 deleteForEver 384 39, 1 rename 818 739, 1 send 890 5, 1 create 855 770, 1 write 157 453,
   0 deliver 408 1, 3 create 342 824, 1 edit 974 810, 3 trash 926 743, 1 deleteForEver 326 578, 0 write 153 634,
   1 trash 316 369, 1 deliver 461 871, 1 send 38 949, 3 send 822 532, 1 deliver 904 794, 1 deliver 331 97,
   3 deleteForEver 311 849, 1 deleteForEver 458 503, 1 send 814 230, 1 rename 105 194, 1 write 197 767`,
  `1 create 988 974, 1 send 404 118, 0 deliver 882 537, 0 chat 408 418, 1 deleteForEver 800 414,
   0 group 539 530, 3 deliver 143 992, 3 restoreCard 633 21, 1 create 165 104, 0 chat 767 122, 1 send 283 117,
   0 send 865 804, 0 ungroup 683 330, 0 deliver 43 689, 1 create 880 277, 0 arrange 569 69, 1 send 762 474,
   3 deliver 824 523, 0 rename 642 451, 3 send 563 351, 3 erase 470 225, 1 deliver 110 89, 0 send 428 946,
   1 backUp 361 461, 1 pin 254 120, 1 deleteForEver 435 726, 3 send 959 437, 1 deliver 641 844,
   1 mergeBackup 370 852`,
  `2 write 0 5, 1 purge 0 0, 2 send 0 5, 0 purge 0 0, 3 create 0 0, 2 deliver 0 5, 3 trash 0 0, 3 create 0 0,
   1 create 0 0, 2 begin 0 3, 3 chat 0 0, 3 send 0 0, 0 begin 0 0, 2 send 0 4, 2 pin 0 4, 1 create 0 0,
   2 deliver 0 3, 2 pin 0 1, 1 send 0 0, 3 erase 0 0, 2 backUp 0 0, 0 restoreCard 0 0, 1 deliver 1 2,
   3 deleteForEver 0 0, 3 restoreCard 0 0, 3 send 0 0, 0 send 0 0, 2 deliver 0 611, 3 write 0 0, 2 mergeBackup 0 0,
   2 purge 0 0, 1 trash 2 0, 3 deliver 0 2, 2 chat 0 0, 1 deleteForEver 0 0, 2 group 2 0, 3 create 0 0,
   0 archive 0 0, 2 group 1 0, 2 restoreCard 4 0, 3 send 0 0, 2 send 0 0, 2 group 1 0, 0 tick 0 0, 2 deliver 398 1,
   0 send 0 0, 2 deleteForEver 1 0, 1 deliver 1 7, 1 deliver 1 6, 2 mergeBackup 0 0, 2 send 0 0`,
  `1 saveTemplate 0 0, 0 begin 0 0, 1 send 0 0, 2 deliver 0 1, 2 useTemplate 0 0, 0 chat 0 0, 2 trash 0 0,
   2 send 0 0, 0 send 0 0, 1 deliver 0 3, 0 deliver 0 4, 0 sortItems 1 0, 1 purge 0 0, 0 restoreCard 1 0,
   0 tick 1 0, 1 purge 0 0, 1 send 0 0, 0 deliver 0 5, 2 group 0 0, 2 send 0 0, 0 send 0 0, 1 deliver 809 5,
   1 purge 0 1`,
  `2 begin 0 0, 2 decorate 0 0, 3 begin 0 0, 0 begin 0 0, 3 create 0 0, 0 eraseAndUndo 0 0, 2 send 0 0,
   1 deliver 0 3, 3 pin 1 0, 0 deliver 0 3, 1 erase 0 0, 1 tick 0 0, 2 pin 0 0, 2 send 0 0, 3 deliver 0 1,
   0 moveItem 1 0, 3 archive 2 0, 2 group 0 0, 0 send 0 0, 0 sortItems 0 0, 2 deliver 0 3, 0 edit 0 0,
   2 send 0 0, 3 deliver 1 498, 1 send 0 0, 2 setClock 3 0, 0 arrange 0 0, 0 typeAndRestart 0 0, 2 chat 0 0,
   0 send 0 0, 2 saveTemplate 0 0, 2 erase 0 0, 2 saveTemplate 1 0, 2 send 0 0, 3 deliver 362 99,
   3 moveItem 2 0`,
  `3 begin 799 727, 2 create 697 455, 3 tick 407 853, 3 send 242 1, 2 create 262 901, 0 purge 692 336,
   1 deliver 113 10, 1 erase 291 479, 1 group 487 97, 2 send 807 892, 0 deliver 49 319, 1 send 510 299,
   1 edit 717 67, 2 deliver 583 689, 0 edit 27 138, 3 deliver 126 122, 0 send 117 888, 3 purge 827 924,
   3 pin 647 499, 2 moveItem 534 785, 2 send 327 905, 3 restoreCard 53 884, 3 deliver 815 643,
   0 moveItem 717 476, 0 send 151 375, 3 ungroup 469 819`,
  `1 send 283 857, 2 create 318 349, 1 send 437 423, 0 create 824 704, 1 send 538 831, 1 restoreCard 118 353,
   0 saveTemplate 263 99, 1 saveTemplate 74 2, 1 begin 205 59, 3 create 671 653, 0 chat 287 145, 2 setClock 986 56,
   0 send 503 717, 2 write 666 1000, 2 deliver 82 521, 1 trash 798 5, 1 create 147 209, 1 send 937 387,
   1 create 193 319, 2 send 428 115, 1 deliver 431 345, 2 decorate 148 251, 2 sortItems 161 631, 0 deliver 859 850,
   3 send 988 589, 1 create 406 627, 1 setClock 251 492, 1 tick 172 671, 2 send 534 79, 3 deleteForEver 48 933,
   2 useTemplate 719 705, 1 pin 844 962, 1 eraseAndUndo 567 133, 3 saveTemplate 944 506, 2 deliver 343 956,
   2 pin 795 914, 3 useTemplate 607 372, 1 moveItem 780 980, 1 send 295 903, 3 send 996 729, 3 deleteTemplate 704 103,
   0 trash 458 14, 3 arrange 628 476, 3 create 945 767, 2 deliver 827 579, 3 sortItems 133 928, 2 create 445 593,
   1 deleteForEver 586 495, 2 erase 25 863, 3 send 369 812, 1 send 36 466, 0 deliver 414 458, 0 send 95 456`,
  `1 create 0 0, 1 send 0 0, 0 begin 0 0, 0 group 0 0, 2 deliver 0 1, 0 send 0 0, 2 chat 0 0, 2 archive 0 0,
   2 deliver 0 3, 2 send 0 0, 0 deliver 0 3, 0 erase 1 0, 2 moveItem 0 1, 0 deleteForEver 1 0, 2 deleteForEver 1 0`,
  `1 create 0 0, 1 send 0 0, 0 begin 0 0, 0 group 0 0, 2 deliver 0 1, 0 send 0 0, 2 chat 0 0, 2 deliver 0 3,
   1 pin 0 0, 3 create 0 0, 2 send 0 0, 3 send 0 0, 0 deliver 0 3, 2 moveItem 0 1, 2 trash 0 0, 0 color 2 0,
   0 deleteForEver 2 0, 2 deleteForEver 0 0, 2 deleteForEver 0 0`,
  `1 begin 0 0, 1 restoreCard 0 0, 1 send 0 0, 3 create 0 0, 3 deliver 0 3, 0 deliver 0 3, 3 send 0 0, 1 group 0 1,
   0 edit 0 1, 2 deliver 0 4, 2 restoreCard 1 0, 0 create 0 0, 2 send 0 0, 0 send 0 0, 1 deliver 0 4, 1 pin 1 0,
   1 moveItem 1 5, 1 send 0 0, 0 deliver 0 7, 3 erase 1 1, 0 ungroup 2 0`,
];

/** Carries changes between devices late, mixed up, in batches of any size, and now and then twice. */
class Network {
  readonly sent: CardsSyncOperation[] = [];
  readonly changes: CardsSyncOperation[] = [];
  private readonly underWay: { readonly to: TestExchangeDevice; readonly operation: CardsSyncOperation }[] = [];

  constructor(private readonly devices: readonly TestExchangeDevice[]) {}

  send(from: TestExchangeDevice): void {
    const operations = from.send();
    this.sent.push(...operations);
    this.changes.push(...from.changesBehind(operations));
    for (const operation of operations) {
      for (const to of this.devices) if (to !== from) this.underWay.push({ to, operation });
    }
  }

  deliver(to: TestExchangeDevice, a: number, b: number): void {
    const mail = mixed(
      this.underWay.filter((letter) => letter.to === to),
      a,
    );
    const batch = mail.slice(0, b);
    if (a % 5 !== 0) for (const letter of batch) this.underWay.splice(this.underWay.indexOf(letter), 1);
    to.receive(batch.map((letter) => letter.operation));
  }

  settle(): void {
    for (let round = 1; this.underWay.length > 0 || round === 1; round++) {
      expect(round).toBeLessThan(20);
      for (const device of this.devices) this.deliver(device, round * 5 + 1, Number.POSITIVE_INFINITY);
      for (const device of this.devices) this.send(device);
    }
  }
}

const settingClocks = ['purge', 'setClock'];
const others = Object.keys(testRandomActions).filter((action) => !settingClocks.includes(action));
// Cards that some delete while others write in them need many steps of these few kinds.
const contesting = ['create', 'write', 'write', 'edit', 'edit', 'rename', 'erase', 'trash', 'deleteForEver'];
const stepOf = (actions: readonly string[]) =>
  fc.record({
    device: fc.nat(3),
    action: fc.oneof(
      { weight: 10, arbitrary: fc.constantFrom('send', 'deliver') },
      { weight: 20, arbitrary: fc.constantFrom(...actions) },
      // A device that is far ahead wins every time, and there is less to find.
      { weight: 1, arbitrary: fc.constantFrom(...settingClocks) },
    ),
    a: fc.nat(1000),
    b: fc.nat(1000),
  });

async function run(steps: readonly RandomStep[], databases: readonly Sql[]): Promise<void> {
  const devices = databases.map((sql, number) => new TestExchangeDevice(sql, number));
  const joining = devices.pop();
  const [first, second] = devices;
  if (!first || !second || !joining) throw new Error('Three databases are needed');
  const network = new Network(devices);
  for (const step of steps) {
    const { device: number, action, a, b } = step;
    const device = pick(devices, number) ?? first;
    device.clock.advance(b % 7);
    if (action === 'send') network.send(device);
    else if (action === 'deliver') network.deliver(device, a, b % 30);
    else takeStep(device, step);
  }
  network.settle();
  for (const device of devices) {
    device.store.exchange.buildSnapshotOperations(); // From now on its first cards are everybody's.
    network.settle();
  }
  const shared = first.shared();
  for (const device of devices) expect(device.shared()).toEqual(shared);
  const itemIds = shared.cards.flatMap(({ items }) => items.map(({ id }) => id));
  expect(itemIds.toSorted(), 'each item in one card').toEqual([...new Set(itemIds)].toSorted());
  const { sent, changes } = network;
  for (const made of [sent, changes]) expect(findLostChanges(made, devices, sent)).toEqual([]);
  expect(findLostSettings(sent, devices)).toEqual([]);
  joining.receive(first.store.exchange.buildSnapshotOperations());
  expect(joining.shared()).toEqual(shared);

  for (const device of devices) {
    device.receive(mixed(network.sent, steps.length));
    expect(device.shared()).toEqual(shared);
  }
  const [card] = second.store.loadThreads();
  if (!card) return;
  second.store.changeThread(card.id, { title: 'The last word' });
  network.settle();
  for (const device of devices) expect(device.store.loadThread(card.id)?.title).toBe('The last word');
}

test(`devices make random changes and end equal (seed ${seed})`, { timeout: 3_600_000 }, async () => {
  const databases: Sql[] = [];
  const programs = fc.oneof(
    fc.array(stepOf(others), { minLength: 50, maxLength: 400, size: 'max' }),
    fc.array(stepOf(contesting), { minLength: 20, maxLength: 150, size: 'max' }),
  );
  const property = fc.asyncProperty(programs, async (steps) => {
    for (let count = 0; count < 5; count++) databases.push(await openMemorySql());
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
    endOnFailure: true,
  });
  const [shortest] = result.counterexample ?? [];
  if (result.failed) throw new Error(`Seed ${seed}: ${textOfSteps(shortest ?? [])}`, { cause: result.errorInstance });
});
