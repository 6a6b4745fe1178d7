import type { Clock } from '#platform';
import type { UnreadableRow } from '../database/CardsDatabase';
import { ungroupedTodoGroupId } from '../records/CardTodoGroup';
import type { CardDrafts, TypedDraft } from '../texts/CardDrafts';
import type { CardStore } from './CardStore';
import { newCardMessage } from './newCardMessage';

/** Makes changes of the texts that were typed last before the app ended. */
export function adoptDrafts(
  store: CardStore,
  drafts: CardDrafts,
  clock: Clock,
  onUnreadable: (row: UnreadableRow) => void,
): void {
  for (const draft of drafts.loadTyped()) {
    try {
      adopt(store, draft, clock);
      drafts.forget(draft.threadId, draft.place);
    } catch (error) {
      onUnreadable({ table: 'cards_drafts', id: draft.threadId, error: String(error) });
    }
  }
}

function adopt(store: CardStore, { threadId, place, text }: TypedDraft, clock: Clock): void {
  if (place === 'title') {
    if (text.trim()) store.changeThread(threadId, { title: text.trim() }); // In place of an emptied one, the old stays.
  } else if (place === 'chatInput') {
    store.changeThread(threadId, { chatSettings: { draftInput: text } });
  } else if ('groupId' in place) {
    nameGroup(store, threadId, place.groupId, text);
  } else if (store.loadMessage(threadId, place.messageId)) {
    store.changeMessage(threadId, place.messageId, { content: text });
  } else if (text.trim()) {
    // The item was never stored, or another device deleted it; the text is worth more than the order.
    store.addMessage(newCardMessage({ id: place.messageId, threadId, content: text }, clock.now()));
  }
}

function nameGroup(store: CardStore, threadId: string, groupId: string, name: string): void {
  const groups = store.loadThread(threadId)?.chatSettings.todoGroups ?? [];
  const todoGroups = groups.map((group) => (group.id === groupId && name ? { ...group, name } : group));
  const isUngrouped = groupId === ungroupedTodoGroupId;
  store.changeThread(threadId, { chatSettings: isUngrouped ? { ungroupedName: name || null } : { todoGroups } });
}
