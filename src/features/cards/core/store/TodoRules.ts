import type { Time } from '#platform';
import type { CardMessage } from '../records/CardMessage';
import { CardReminder } from '../records/CardReminder';
import type { CardMessagePatch } from './CardMessages';

/** What an item becomes when the user ticks it or changes its kind, the same wherever that is offered. */
export const TodoRules = {
  /** Ticks an open item and opens a ticked one again. What is done reminds of nothing, unless the user wants it to. */
  toggleCompleted({ isCompleted, reminderAt }: CardMessage, now: Time, keepsReminder = false): CardMessagePatch {
    if (isCompleted) return open;
    const isCleared = reminderAt !== null && !keepsReminder;
    return { isCompleted: true, completedAt: now, ...(isCleared && CardReminder.cleared) };
  },

  /**
   * Turns a todo into an open idea, and anything else into a todo. In a note that todo is open: it is to be done now.
   * A chat tells what was, so there it stays as completed as it is.
   */
  toggleKind({ type }: CardMessage, place: 'note' | 'chat'): CardMessagePatch & Pick<CardMessage, 'type'> {
    if (type === 'todo') return { type: 'idea', ...open };
    return place === 'note' ? { type: 'todo', ...open } : { type: 'todo' };
  },
};

const open = { isCompleted: false, completedAt: null };
