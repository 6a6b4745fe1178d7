import { PreferencesTable } from '#platform';
import { sharedKeys } from '../preferences/sharedKeys';
import type { CardMessage } from '../records/CardMessage';
import { CardTemplate } from '../records/CardTemplate';
import type { CardThread } from '../records/CardThread';
import { CardsOverviewOrderKind } from '../records/enums';
import { threadMessageKey } from '../records/messageEntity';
import { newCardMessage } from '../store/newCardMessage';
import type { TestCardStore } from './TestCardStore';
import type { TestExchangeDevice } from './TestExchangeDevice';

/** `a` chooses the card, `b` all the rest. */
type Action = (store: TestCardStore, a: number, b: number, device: TestExchangeDevice) => void;

const day = 24 * 60 * 60;
const picture = (number: number) => `cards/blobs/sha256/aa/aa/${'a'.repeat(63)}${number % 10}`;

const newWords = ['Snow', '👩‍👩‍👧', 'снег', 'ثلج', '雪', 'हिम', 'Ski\n', '"Oh!"'];
const longText = Array.from({ length: 500 }, (_, number) => `Line ${number}.`).join('\n');

/** Nobody ever takes words out of a text, so that all that were written must be there in the end. */
function withMore(text: string, number: number): string {
  const sentences = text.split(/(?<=\.) /);
  const added = `${newWords[number % newWords.length]}${number}${number % 100 === 0 ? `\n${longText}` : '.'}`;
  return sentences.toSpliced(number % (sentences.length + 1), 0, added).join(' ');
}

/** What the users of exchanging devices do. */
export const testRandomActions = {
  begin: (store) => {
    const items = [{ content: 'Tap' }, { content: 'Swipe', type: 'todo' }] as const;
    if (!store.hasAnyCard()) store.createFilledThreads([{ title: 'Guide', items }], { areStarters: true });
  },
  create: (store, a) => void store.createThread({ title: `Card ${a}` }),
  rename: onCard((store, { id, title }, b) => store.changeThread(id, { title: withMore(title, b) })),
  archive: onCard((store, { id }, b) =>
    store.changeThread(id, { isArchived: b % 2 === 0, hideFromChatView: b % 3 === 0 }),
  ),
  color: onCard((store, { id }, b) => store.changeThread(id, { colorValue: b % 8 })),
  remind: onCard((store, { id }, b, { clock }) => {
    store.changeThread(id, { reminderAt: b % 3 === 0 ? null : clock.now(), reminderToCalendar: b % 2 === 0 });
  }),
  decorate: onCard((store, { id }, b) => {
    const stickyBackgroundImagePath = b % 4 === 0 ? null : picture(b);
    store.changeThread(id, { chatSettings: { stickyBackgroundImagePath, draftInput: `${b}` } });
  }),
  pin: onCard((store, { id }, b) => store.pinThreads([id], b % 2 === 0)),
  trash: onCard((store, { id }) => store.trashThreads([id])),
  restoreCard: onCard((store, { id }) => store.restoreThreads([id])),
  deleteForEver: (store, a, b) => {
    // In the trash several devices find the same card.
    const card = pick(store.loadTrashedThreads(), a) ?? pick(store.loadThreads(), a);
    if (card && b % 3 === 0) store.deleteThreadsForEver([card.id]);
  },
  purge: (store, _a, b, { clock, sql }) => {
    clock.advance(b % 2 === 0 ? 31 * day : 0);
    // Whoever hears others only after a month may lose words, which is no fault to be found here.
    sql.run('UPDATE cards_text_versions SET kept_at_micros = ?', [clock.nowMicros()]);
    store.purgeExpiredTrash();
  },
  arrange: (store, a, b) => {
    const ids = mixed(store.loadThreads(), a).map((card) => card.id);
    const kind = pick(CardsOverviewOrderKind.values, b) ?? 'sticky';
    const stickyMasonryColumns = new Map(kind === 'sticky' ? ids.map((id, index) => [id, (index + b) % 2]) : []);
    store.reorderThreads({ kind, threadIds: ids, stickyMasonryColumns }, ids.slice(0, 3));
  },
  write: onCard((store, { id }, b, { clock }) => {
    const reminderAt = b % 3 === 0 ? clock.now() : null;
    store.addMessage(newItem(id, { content: `Item ${b}`, reminderAt }, clock));
  }),
  chat: onCard((store, { id }, b, { clock }) => store.sendMessage(newItem(id, { content: `Hello ${b}` }, clock))),
  edit: onItem((store, { threadId, id, content }, b) => {
    store.changeMessage(threadId, id, { content: withMore(content, b) });
  }),
  tick: onItem((store, item) => {
    store.changeMessage(item.threadId, item.id, { type: 'todo', isCompleted: !item.isCompleted });
  }),
  erase: onItem((store, { threadId, id }) => store.deleteMessage(threadId, id)),
  eraseAndUndo: onItem((store, item, _b, { deletedIds }) => {
    deletedIds.add(threadMessageKey(item.threadId, item.id));
    store.deleteMessage(item.threadId, item.id);
    store.editMessages(item.threadId, { added: [item] });
  }),
  moveItem: onItem((store, item, b) => {
    const target = pick(store.loadThreads(), b);
    if (target) store.moveMessage(item.threadId, item.id, target.id, {});
  }),
  sortItems: onCard((store, { id }, b) => {
    const changed = mixed(store.loadMessages(id), b).map((item, sortIndex) => ({ id: item.id, patch: { sortIndex } }));
    store.editMessages(id, { changed });
  }),
  group: onCard((store, { id, chatSettings }, b) => {
    const ids = ['g', `g${b % 4}`];
    const others = chatSettings.todoGroups.filter((group) => !ids.includes(group.id));
    const fields = { name: `Group ${b}`, sortIndex: b % 3, colorIndex: b % 8 };
    const todoGroups = [...others, ...ids.map((groupId) => ({ id: groupId, ...fields }))];
    store.changeThread(id, { chatSettings: { todoGroups } });
    const item = pick(store.loadMessages(id), b);
    if (item) store.changeMessage(id, item.id, { groupId: 'g' });
  }),
  ungroup: onCard((store, { id }, b) => {
    const itemIds = store.loadMessages(id).map((item) => item.id);
    store.deleteTodoGroup(id, 'g', b % 2 === 0 ? itemIds : []);
  }),
  saveTemplate: (store, a, b) => {
    const template = CardTemplate.fromJson({ id: `t${a % 3}`, name: `Template ${b}`, items: ['Tent', 'Map'] });
    store.saveTemplate({ ...template, stickyBackgroundImagePath: b % 2 === 0 ? picture(b) : null });
  },
  useTemplate: (store, a) => {
    const template = pick(store.loadTemplates(), a);
    if (template) store.createThreadFromTemplate(template);
  },
  backUp: (store, _a, _b, device) => {
    const cards = store.loadThreads().filter(({ deletedAt }) => !deletedAt);
    device.backup = new Map(cards.map((card) => [card, store.loadMessages(card.id)]));
  },
  mergeBackup: (store, _a, _b, { backup, deletedIds, sql }) => {
    if (backup.size === 0) return;
    for (const { id } of backup.keys()) deletedIds.add(id);
    store.restore({ cards: backup, templates: [], replaces: null });
    new PreferencesTable(sql).setBoolean(sharedKeys.syncEnabled, true); // As the user does afterwards.
  },
  deleteTemplate: (store, a) => store.deleteTemplate(`t${a % 3}`),
  typeAndRestart: (store, a, b, device) => {
    const card = pick(store.loadThreads(), a);
    if (card) store.keepDraft({ threadId: card.id, place: 'title', text: withMore(card.title, b) });
    device.restart();
  },
  setClock: (_store, a, b, device) => {
    device.clock.advance([-365 * day, -day, -3600, 61, day, 365 * day][a % 6] ?? 0);
    if (b % 2 === 0) device.restart();
  },
} satisfies Record<string, Action>;

const arranging: readonly string[] = ['arrange', 'sortItems'];

/** Does a step. The device remembers what was changed, but not what was only arranged. */
export function takeStep(device: TestExchangeDevice, { action, a, b }: RandomStep): void {
  const before = new Set(device.store.exchange.listPendingIds());
  testRandomActions[action as keyof typeof testRandomActions](device.store, a, b, device);
  if (arranging.includes(action)) return;
  device.remember(device.store.exchange.listPendingIds().filter((id) => !before.has(id)));
}

/** Chooses a device, what its user does, and to what. */
export interface RandomStep {
  readonly device: number;
  readonly action: string;
  readonly a: number;
  readonly b: number;
}

export function textOfSteps(steps: readonly RandomStep[]): string {
  return steps.map(({ device, action, a, b }) => `${device} ${action} ${a} ${b}`).join(', ');
}

export function parseSteps(text: string): RandomStep[] {
  return text.split(/,\s+/).map((words) => {
    const [device, action = '', a = 0, b = 3] = words.split(' ');
    return { device: Number(device), action, a: Number(a), b: Number(b) };
  });
}

export function pick<T>(list: readonly T[], number: number): T | undefined {
  return list[number % list.length];
}

/** Always the same order for the same number. */
export function mixed<T>(list: readonly T[], number: number): readonly T[] {
  const places = list.map((value, index) => ({ value, place: ((index + 1) * (number + 7919)) % 104_729 }));
  return places.sort((a, b) => a.place - b.place).map(({ value }) => value);
}

function newItem(threadId: string, fields: Partial<CardMessage>, clock: TestExchangeDevice['clock']): CardMessage {
  return newCardMessage({ id: `m${clock.nowMicros()}`, threadId, ...fields }, clock.now());
}

function onCard(
  change: (store: TestCardStore, card: CardThread, b: number, device: TestExchangeDevice) => void,
): Action {
  return (store, a, b, device) => {
    const id = pick(device.cardIds, a);
    const card = id === undefined ? null : store.loadThread(id);
    if (card) change(store, card, b, device);
  };
}

function onItem(
  change: (store: TestCardStore, item: CardMessage, b: number, device: TestExchangeDevice) => void,
): Action {
  return onCard((store, card, b, device) => {
    const item = pick(store.loadMessages(card.id), b);
    if (item) change(store, item, b, device);
  });
}
