import type { CardStore } from './CardStore';
import type { CardsSyncOperation } from './CardsSyncOperation';
import { messageEntityMessageId, messageEntityThreadId } from './messageEntity';
import { isLater, madeVersion } from './outlivingVersion';

/** For tests: where a card lives, so does the latest change that was ever made to it and to each of its items. */
export function findLostChanges(made: readonly CardsSyncOperation[], store: CardStore): readonly CardsSyncOperation[] {
  const latest = new Map<string, CardsSyncOperation>();
  for (const operation of made) {
    const key = `${operation.entityType} ${operation.entityId}`;
    const known = latest.get(key);
    if (operation.entityType === 'thread' && operation.action === 'delete') continue;
    if (!known || isLater(madeVersion(operation), madeVersion(known))) latest.set(key, operation);
  }
  return [...latest.values()].filter(({ entityType, entityId, action, payload }) => {
    const card = store.loadThread(entityType === 'message' ? (messageEntityThreadId(entityId) ?? '') : entityId);
    if (card && entityType === 'thread') return card.title !== payload.title;
    if (!card || entityType !== 'message') return false;
    const item = store.loadMessage(card.id, messageEntityMessageId(entityId) ?? '');
    return item?.content !== (action === 'delete' ? undefined : payload.content);
  });
}
