import {
  CardAttachment,
  CardChatSettings,
  CardMessage,
  CardMessageReference,
  CardReminderSchedule,
  CardTemplate,
  CardThread,
  isJsonMap,
  type JsonMap,
  largestNumber,
  threadMessageKey,
} from '#features/cards/core';
import { parseJsonDateTime, Time } from '#platform';

// Backups hold what this device stores, not what it tells others: names of files and own chat looks, too.

export function cardToBackupJson(card: CardThread) {
  return { ...CardThread.toJson(card), chatSettings: CardChatSettings.toJson(card.chatSettings) };
}

export function messageToBackupJson(item: CardMessage) {
  return {
    ...CardMessage.toSyncJson(item),
    ...(item.attachment && { attachment: CardAttachment.toStoredJson(item.attachment) }),
  };
}

export function templateToBackupJson(template: CardTemplate) {
  return { ...CardTemplate.toJson(template), appearance: CardTemplate.appearanceJson(template) };
}

// The readers make the best of every entry: backups come from many versions, and one bad value must not cost the rest.

type Fields = Readonly<Record<string, (value: unknown) => unknown>>;

/** A side without a name of its own has the usual one in the shown language. */
const noNames = { senderName: '', receiverName: '' };

const reminderFields: Fields = {
  reminderToAlarm: coerceBackupBool,
  reminderToCalendar: coerceBackupBool,
  recurrenceRule: (value) => usableParts(value, CardReminderSchedule.fromJson),
};

const cardFields: Fields = {
  ...reminderFields,
  title: text,
  colorValue: integer,
  isPinned: coerceBackupBool,
  sortIndex: integer,
  kind: text,
  templateId: text,
  isArchived: coerceBackupBool,
  preview: text,
  previewType: text,
  chatSettings: (value) => usableParts(value, (json) => CardChatSettings.fromJson(json, noNames)),
  hideFromStickyView: coerceBackupBool,
  hideFromChatView: coerceBackupBool,
};

const messageFields: Fields = {
  ...reminderFields,
  author: text,
  type: text,
  content: text,
  sortIndex: (value) => (Number.isInteger(value) ? value : null),
  isCompleted: coerceBackupBool,
  priority: text,
  groupId: text,
  contentType: text,
  attachment: (value) => usableParts(value, CardAttachment.fromJson, ['type']),
  reference: (value) =>
    usableParts(value, (json) => CardMessageReference.fromJson(json, { micros: 0, isUtc: false }), [
      'threadId',
      'messageId',
    ]),
};

const templateFields: Fields = {
  name: text,
  items: list,
  itemGroupIds: list,
  itemPriorities: list,
  groups: list,
};

/** `now` stands in for times that are missing. */
export function readBackupCards(value: unknown, now: Time): readonly CardThread[] {
  return readEach(value, cardFields, (json) => {
    const card = CardThread.fromJson(json, { stored: null, texts: noNames, now });
    return card.id ? [card.id, card] : null;
  });
}

export function readBackupMessages(value: unknown, now: Time): readonly CardMessage[] {
  return readEach(value, messageFields, (json) => {
    const item = CardMessage.fromJson(json, now);
    return item.id && item.threadId ? [threadMessageKey(item.threadId, item.id), item] : null;
  });
}

export function readBackupTemplates(value: unknown): readonly CardTemplate[] {
  return readEach(value, templateFields, (json) => {
    const template = CardTemplate.fromJson(json);
    return template.id ? [template.id, template] : null;
  });
}

function coerceBackupBool(value: unknown): boolean | null {
  if (typeof value === 'boolean') return value;
  if (typeof value === 'number') return value !== 0;
  if (value === 'true' || value === '1') return true;
  return value === 'false' || value === '0' ? false : null;
}

/** Of records with the same key the last counts, in the place of the first. */
function readEach<Entry>(
  value: unknown,
  fields: Fields,
  read: (json: JsonMap) => readonly [string, Entry] | null,
): readonly Entry[] {
  const records = new Map<string, Entry>();
  const largest = largestNumber(Time.fromDate(new Date()));
  for (const entry of list(value)) {
    if (!isJsonMap(entry)) continue;
    const coerced = Object.entries(fields).map(([key, coerce]) => [key, coerce(entry[key])]);
    const record = attempt(() => read(withinReach({ ...entry, ...Object.fromEntries(coerced) }, largest)));
    if (record) records.set(...record);
  }
  return [...records.values()];
}

const times = ['createdAt', 'updatedAt', 'deletedAt', 'completedAt', 'reminderAt', 'createdAtSnapshot', 'fetchedAt'];

/**
 * Without the numbers and times that other devices refuse. Each new card stands before all others: with the largest number
 * of all among them, no later one would reach another device.
 */
function withinReach(json: JsonMap, largest: number): JsonMap {
  const size = (key: string, value: unknown) => {
    if (typeof value === 'number') return key === 'until' ? value * 1000 : value; // This one is in milliseconds.
    return times.includes(key) ? (parseJsonDateTime(value)?.micros ?? 0) : 0;
  };
  return JSON.parse(JSON.stringify(json, (key, value) => (Math.abs(size(key, value)) <= largest ? value : null)));
}

/** An object without the members that its reader refuses; null when it is none. Each is tried beside the `needed` ones. */
function usableParts(value: unknown, read: (json: JsonMap) => unknown, needed: readonly string[] = []): JsonMap | null {
  if (!isJsonMap(value)) return null;
  if (attempt(() => [read(value)])) return value;
  const base = Object.fromEntries(needed.map((key) => [key, value[key]]));
  return Object.fromEntries(
    Object.entries(value).filter((entry) => attempt(() => [read({ ...base, [entry[0]]: entry[1] })])),
  );
}

function attempt<Result>(work: () => Result): Result | null {
  try {
    return work();
  } catch {
    return null;
  }
}

function text(value: unknown): string | null {
  return typeof value === 'string' ? value : null;
}

function integer(value: unknown): number | null {
  const number = typeof value === 'string' && /^\s*[+-]?\d+\s*$/.test(value) ? Number(value) : value;
  return typeof number === 'number' && Number.isSafeInteger(Math.trunc(number)) ? Math.trunc(number) : null;
}

function list(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : [];
}
