import type { Time } from '#platform';
import type { CardMessage } from './CardMessage';
import type { CardMessagePatch } from './CardMessages';

/** What an item becomes when the user ticks it or changes its kind, the same wherever that is offered. */
export const TodoRules = {
  /** Ticks an open item and opens a ticked one again. */
  toggleCompleted({ isCompleted }: CardMessage, now: Time): CardMessagePatch {
    return isCompleted ? open : { isCompleted: true, completedAt: now };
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
