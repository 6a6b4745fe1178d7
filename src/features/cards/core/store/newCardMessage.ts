import type { Time } from '#platform';
import type { CardMessage } from '../records/CardMessage';
import { CardReminder } from '../records/CardReminder';

/** An item that can be shown at once and handed to the store as it is; by its time it comes last in its card. */
export function newCardMessage(fields: Partial<CardMessage> & Pick<CardMessage, 'threadId'>, now: Time): CardMessage {
  return {
    id: crypto.randomUUID(),
    author: 'sender',
    type: 'idea',
    content: '',
    createdAt: now,
    sortIndex: now.micros,
    isCompleted: false,
    completedAt: null,
    priority: 'none',
    groupId: null,
    ...CardReminder.none,
    contentType: 'text',
    attachment: null,
    reference: null,
    ...fields,
  };
}
