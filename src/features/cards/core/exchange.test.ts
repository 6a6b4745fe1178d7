import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { Clock, Sql, Time } from '#platform';
import { openMemorySql, PreferencesTable } from '#platform';
import { CardMessage } from './CardMessage';
import { CardStore } from './CardStore';
import type { CardsSyncOperation } from './CardsSyncOperation';
import { CardTemplate } from './CardTemplate';
import { CardThread } from './CardThread';
import { CardsOverviewOrderKind } from './enums';
import { newCardMessage } from './newCardMessage';
import { decodeOperationLines, encodeOperationLines } from './operationLines';
import { loadOverviewOrder } from './overviewOrders';

// `CORVELIN_RANDOM_RUNS=500 npx vitest run exchange` draws new programs. One that fails is printed in its shortest form
// and joins those that failed once.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const seed = runs > 0 ? Date.now() % 2 ** 31 : 1;
const failedOnce = [
  '0 create, 0 write, 0 send, 1 deliver, 0 deleteForEver, 1 rename, 0 send',
  '2 create, 2 send, 1 deliver, 0 deliver, 0 write, 2 rename, 1 deleteForEver, 0 deliver',
  '0 create, 0 trash, 0 send, 1 deliver, 1 write, 1 send, 0 deliver, 1 rename, 0 purge',
  '0 saveTemplate, 1 saveTemplate, 0 send, 1 send',
];

/** Devices never make the same id, because each has its own microseconds. */
class DeviceClock implements Clock {
  constructor(private micros: number) {}
  nowMicros = () => {
    this.micros += 2;
    return this.micros;
  };
  now = (): Time => ({ micros: this.micros, isUtc: false });
  advance = (seconds: number) => {
    this.micros += seconds * 1_000_000;
  };
}

class Device {
  readonly clock: DeviceClock;
  store: CardStore;

  constructor(
    private readonly sql: Sql,
    number: number,
  ) {
    // One clock is half a minute ahead.
    this.clock = new DeviceClock(1_709_618_829_000_000 + number * 30_000_001);
    // The same seed must decide ties alike.
    new PreferencesTable(sql).setText('cards_webdav_sync_device_id_v1', `device ${number}`);
    this.store = this.restart();
  }

  restart(): CardStore {
    const preferences = new PreferencesTable(this.sql);
    const texts = { senderName: 'Me', receiverName: 'Other' };
    const onUnreadable = (row: unknown) => expect(row).toBeUndefined();
    this.store = new CardStore({ sql: this.sql, clock: this.clock, preferences, texts, onUnreadable });
    return this.store;
  }

  send(): readonly CardsSyncOperation[] {
    const operations = this.store.exchange.listPendingOperations();
    this.store.exchange.deletePendingOperations(operations.map((operation) => operation.opId));
    return operations;
  }

  /** All that devices share. */
  shared() {
    const preferences = new PreferencesTable(this.sql);
    const cards = this.store.loadThreads().map((card) => {
      const { chatSettings, ...json } = CardThread.toJson(card);
      // A device keeps its own background colour, and its library holds its own pictures too.
      const { chatBackgroundColorValue, stickyBackgroundImageLibraryBlobHashes, ...settings } = chatSettings;
      return { ...json, settings, items: this.store.loadMessages(card.id).map(CardMessage.toJson) };
    });
    const templates = this.store.loadTemplates().map(CardTemplate.toJson);
    return {
      cards,
      templates,
      orders: CardsOverviewOrderKind.values.map((kind) => loadOverviewOrder(preferences, kind)),
    };
  }
}

type Action = (store: CardStore, a: number, b: number, device: Device) => void;

function onCard(change: (store: CardStore, card: CardThread, b: number, device: Device) => void): Action {
  return (store, a, b, device) => {
    const card = pick(store.loadThreads(), a);
    if (card) change(store, card, b, device);
  };
}

function onItem(change: (store: CardStore, item: CardMessage, b: number) => void): Action {
  return onCard((store, card, b) => {
    const item = pick(store.loadMessages(card.id), b);
    if (item) change(store, item, b);
  });
}

const picture = (number: number) => `cards/blobs/sha256/aa/aa/${'a'.repeat(63)}${number % 10}`;

const actions = {
  create: (store, a) => void store.createThread({ title: `Card ${a}` }),
  rename: onCard((store, { id }, b) => store.changeThread(id, { title: `Name ${b}` })),
  archive: onCard((store, { id }, b) =>
    store.changeThread(id, { isArchived: b % 2 === 0, hideFromChatView: b % 3 === 0 }),
  ),
  decorate: onCard((store, { id }, b) => {
    const stickyBackgroundImagePath = b % 4 === 0 ? null : picture(b);
    const todoGroups = [{ id: 'g', name: `Group ${b}`, sortIndex: 0, colorIndex: b % 8 }];
    store.changeThread(id, { chatSettings: { stickyBackgroundImagePath, todoGroups, draftInput: `${b}` } });
  }),
  pin: onCard((store, { id }, b) => store.pinThreads([id], b % 2 === 0)),
  trash: onCard((store, { id }) => store.trashThreads([id])),
  restoreCard: onCard((store, { id }) => store.restoreThreads([id])),
  deleteForEver: onCard((store, { id }, b) => b % 3 === 0 && store.deleteThreadsForEver([id])),
  purge: (store, _a, b, { clock }) => {
    clock.advance(b % 2 === 0 ? 31 * 24 * 60 * 60 : 0);
    store.purgeExpiredTrash();
  },
  arrange: (store, a, b) => {
    const ids = mixed(store.loadThreads(), a).map((card) => card.id);
    const kind = pick(CardsOverviewOrderKind.values, b) ?? 'sticky';
    const stickyMasonryColumns = new Map(kind === 'sticky' ? ids.map((id, index) => [id, (index + b) % 2]) : []);
    store.reorderThreads({ kind, threadIds: ids, stickyMasonryColumns }, ids.slice(0, 3));
  },
  write: onCard((store, { id }, b, { clock }) => {
    const reminderAt = b % 3 === 0 ? { micros: clock.nowMicros(), isUtc: false } : null;
    store.addMessage(
      newCardMessage({ id: `m${clock.nowMicros()}`, threadId: id, content: `Item ${b}`, reminderAt }, clock.now()),
    );
  }),
  edit: onItem((store, { threadId, id }, b) => store.changeMessage(threadId, id, { content: `Text ${b}` })),
  tick: onItem((store, item) => {
    store.changeMessage(item.threadId, item.id, { type: 'todo', isCompleted: !item.isCompleted });
  }),
  erase: onItem((store, { threadId, id }) => store.deleteMessage(threadId, id)),
  sortItems: onCard((store, { id }, b) => {
    const changed = mixed(store.loadMessages(id), b).map((item, sortIndex) => ({ id: item.id, patch: { sortIndex } }));
    store.editMessages(id, { changed });
  }),
  saveTemplate: (store, a, b) => {
    const template = CardTemplate.fromJson({ id: `t${a % 3}`, name: `Template ${b}`, items: ['Tent', 'Map'] });
    store.saveTemplate({ ...template, stickyBackgroundImagePath: b % 2 === 0 ? picture(b) : null });
  },
  useTemplate: (store, a) => {
    const template = pick(store.loadTemplates(), a);
    if (template) store.createThreadFromTemplate(template);
  },
  deleteTemplate: (store, a) => store.deleteTemplate(`t${a % 3}`),
  typeAndRestart: (store, a, b, device) => {
    const card = pick(store.loadThreads(), a);
    if (card) store.keepDraft({ threadId: card.id, place: 'title', text: `Typed ${b}` });
    device.restart();
  },
} satisfies Record<string, Action>;

/** Carries changes between devices late, mixed up, in batches of any size, and now and then twice. */
class Network {
  private readonly underWay: { readonly to: Device; readonly operation: CardsSyncOperation }[] = [];

  constructor(private readonly devices: readonly Device[]) {}

  send(from: Device): void {
    const operations = from.send();
    for (const operation of operations) {
      for (const to of this.devices) if (to !== from) this.underWay.push({ to, operation });
    }
  }

  deliver(to: Device, a: number, b: number): void {
    const mail = mixed(
      this.underWay.filter((letter) => letter.to === to),
      a,
    );
    const batch = mail.slice(0, b);
    if (a % 5 !== 0) for (const letter of batch) this.underWay.splice(this.underWay.indexOf(letter), 1);
    const lines = encodeOperationLines(batch.map((letter) => letter.operation));
    expect(to.store.exchange.applyIncomingOperations(decodeOperationLines(lines))).toEqual([]);
  }

  settle(): void {
    for (let round = 1; this.underWay.length > 0 || round === 1; round++) {
      expect(round).toBeLessThan(20);
      for (const device of this.devices) this.deliver(device, round * 5 + 1, Number.POSITIVE_INFINITY);
      for (const device of this.devices) this.send(device);
    }
  }
}

const step = fc.record({
  device: fc.nat(2),
  // Half of all steps carry changes.
  action: fc.oneof(fc.constantFrom('send', 'deliver'), fc.constantFrom(...Object.keys(actions))),
  a: fc.nat(1000),
  b: fc.nat(1000),
});
type Step = typeof step extends fc.Arbitrary<infer S> ? S : never;

function parseProgram(text: string): Step[] {
  return text.split(', ').map((words) => ({ device: Number(words[0]), action: words.slice(2), a: 0, b: 3 }));
}

async function run(steps: readonly Step[], databases: readonly Sql[]): Promise<void> {
  const [first, second, third, joining] = databases.map((sql, number) => new Device(sql, number));
  if (!first || !second || !third || !joining) throw new Error('Four databases are needed');
  const devices = [first, second, third];
  const network = new Network(devices);
  for (const { device: number, action, a, b } of steps) {
    const device = pick(devices, number) ?? first;
    device.clock.advance(b % 7);
    if (action === 'send') network.send(device);
    else if (action === 'deliver') network.deliver(device, a, b % 30);
    else actions[action as keyof typeof actions](device.store, a, b, device);
  }
  network.settle();
  expect(second.shared()).toEqual(first.shared());
  expect(third.shared()).toEqual(first.shared());
  joining.store.exchange.applyIncomingOperations(first.store.exchange.buildSnapshotOperations());
  expect(joining.shared()).toEqual(first.shared());
}

test(`devices make random changes and end equal (seed ${seed})`, { timeout: 3_600_000 }, async () => {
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
  const examples = failedOnce.map((text): [Step[]] => [parseProgram(text)]);
  await fc.assert(closing, { seed, numRuns: examples.length + (runs || 12), examples });
});

function pick<T>(list: readonly T[], number: number): T | undefined {
  return list[number % list.length];
}

/** Always the same order for the same number. */
function mixed<T>(list: readonly T[], number: number): readonly T[] {
  const places = list.map((value, index) => ({ value, place: ((index + 1) * (number + 7919)) % 104_729 }));
  return places.sort((a, b) => a.place - b.place).map(({ value }) => value);
}
