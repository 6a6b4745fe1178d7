/*
 * Finds the index for a new entry by trying places in turn, from the closest match to a mere
 * fallback; the order of the returns is the rule.
 */
import { type CardMessage, type CardMessagePriority, prioritiesFromHighest } from '#features/cards/core';

type NewEntry = Pick<CardMessage, 'type' | 'priority'>;

/** The position among all items of a note at which a new todo or idea is seen in its right place. */
export function newEntryPosition(
  messages: readonly CardMessage[],
  { type, priority }: NewEntry,
  isInGroup: (message: CardMessage) => boolean,
): number {
  const isOpen = (message: CardMessage) => message.type === type && !message.isCompleted;
  const lastOpen = messages.findLastIndex(isOpen);
  // Ideas go behind the last open idea, whatever their priority or group.
  if (type !== 'todo') return lastOpen < 0 ? messages.length : lastOpen + 1;

  const lastEqual = messages.findLastIndex((item) => isOpen(item) && item.priority === priority && isInGroup(item));
  if (lastEqual >= 0) return lastEqual + 1;
  const firstLower = messages.findIndex(
    (item) => isOpen(item) && rank(item.priority) > rank(priority) && isInGroup(item),
  );
  if (firstLower >= 0) return firstLower;
  if (lastOpen >= 0) return lastOpen + 1;
  const firstOther = messages.findIndex((item) => item.type !== 'media');
  return firstOther < 0 ? messages.length : firstOther;
}

/**
 * Zero is the highest priority, so a greater rank means a lower one.
 */
function rank(priority: CardMessagePriority): number {
  return prioritiesFromHighest.indexOf(priority);
}
