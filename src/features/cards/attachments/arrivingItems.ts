import { batch, signal } from '@preact/signals';
import type { CardAttachment, CardMessage } from '#features/cards/core';

/** What an open card does with its arriving items. */
interface ArrivingFollower {
  readonly add: (items: readonly CardMessage[]) => void;
  /** It is in the store now, with its file. */
  readonly replace: (item: CardMessage) => void;
  /** Its file could not be taken in. */
  readonly remove: (item: CardMessage) => void;
}

interface Arrival {
  readonly stored: Promise<CardAttachment | null>;
  readonly end: (stored: CardAttachment | null) => void;
}

const arriving = signal<readonly CardMessage[]>([]);
/** How many items came since a card last had none. */
const totals = new Map<string, number>();
const followers = new Map<ArrivingFollower, string>();
/** What becomes of attachments whose files were still coming when someone took hold of them. */
const arrivals = new WeakMap<CardAttachment, Arrival>();
const running = new Map<string, Promise<unknown>>();

/**
 * Items of a card whose files are still being taken in. They are not in the store yet; until then, `localPath` is an
 * address at which the browser has the picked file.
 */
export function arrivingItems(threadId: string): readonly CardMessage[] {
  return arriving.value.filter((item) => item.threadId === threadId);
}

export function arrivingProgress(threadId: string): { readonly done: number; readonly total: number } {
  const left = arrivingItems(threadId).length;
  const total = totals.get(threadId) ?? 0;
  return { done: total - left, total };
}

/** Tells what becomes of a card's arriving items, until the given function is called. */
export function followArriving(threadId: string, follower: ArrivingFollower): () => void {
  followers.set(follower, threadId);
  return () => void followers.delete(follower);
}

export function isFileArriving(attachment: CardAttachment): boolean {
  return arriving.peek().some((item) => item.attachment === attachment);
}

/** The attachment as it is once its file is stored; null when that could not be taken in. */
export async function arrived<Attachment extends CardAttachment>(attachment: Attachment): Promise<Attachment | null> {
  const arrival = arrivals.get(attachment);
  return arrival ? ((await arrival.stored) as Attachment | null) : attachment;
}

/** Takes items of one card. */
export function beginArriving(threadId: string, items: readonly CardMessage[]): void {
  totals.set(threadId, (totals.get(threadId) ?? 0) + items.length);
  for (const { attachment } of items) if (attachment) arrivals.set(attachment, newArrival());
  batch(() => {
    arriving.value = [...arriving.peek(), ...items];
    tell(threadId, ({ add }) => add(items));
  });
}

/** `stored` is null when the item will never come. */
export function endArriving(item: CardMessage, stored: CardMessage | null): void {
  arriving.value = arriving.peek().filter(({ id }) => id !== item.id);
  if (!arriving.peek().some(({ threadId }) => threadId === item.threadId)) totals.delete(item.threadId);
  tell(item.threadId, ({ replace, remove }) => (stored ? replace(stored) : remove(item)));
  if (item.attachment) arrivals.get(item.attachment)?.end(stored?.attachment ?? null);
  if (item.attachment && 'localPath' in item.attachment) URL.revokeObjectURL(item.attachment.localPath ?? '');
}

export function isArriving(id: string): boolean {
  return arriving.peek().some((item) => item.id === id);
}

/** Lets an item that the user deletes never arrive. False when it is no arriving one. */
export function cancelArriving(id: string): boolean {
  const item = arriving.peek().find((other) => other.id === id);
  if (item) endArriving(item, null);
  return item !== undefined;
}

/** Remembers work that brings items into a card. */
export async function keepArriving(threadId: string, work: Promise<unknown>): Promise<void> {
  const all = Promise.all([running.get(threadId), work]).finally(() => {
    if (running.get(threadId) === all) running.delete(threadId);
  });
  running.set(threadId, all);
  await all;
}

/** A card into which files are still coming is not empty, whatever the store says. */
export async function allArrived(threadId: string): Promise<void> {
  await running.get(threadId);
}

function newArrival(): Arrival {
  let end: Arrival['end'] = () => {};
  const stored = new Promise<CardAttachment | null>((resolve) => {
    end = resolve;
  });
  return { stored, end };
}

function tell(threadId: string, notice: (follower: ArrivingFollower) => void): void {
  for (const [follower, followed] of followers) if (followed === threadId) notice(follower);
}
