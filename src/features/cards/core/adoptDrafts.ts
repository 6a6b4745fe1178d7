import type { Clock } from '#platform';
import type { CardDraft, CardDrafts } from './CardDrafts';
import type { CardStore } from './CardStore';
import type { UnreadableRow } from './CardsDatabase';
import { newCardMessage } from './newCardMessage';

/** Makes changes of the texts that were typed last before the app ended. */
export function adoptDrafts(
  store: CardStore,
  drafts: CardDrafts,
  clock: Clock,
  onUnreadable: (row: UnreadableRow) => void,
): void {
  for (const draft of drafts.loadAll()) {
    try {
      adopt(store, draft, clock);
      drafts.forget(draft.threadId, draft.place);
    } catch (error) {
      onUnreadable({ table: 'cards_drafts', id: draft.threadId, error: String(error) });
    }
  }
}

function adopt(store: CardStore, { threadId, place, text }: CardDraft, clock: Clock): void {
  if (place === 'title') {
    store.changeThread(threadId, { title: text });
  } else if (place === 'chatInput') {
    store.changeThread(threadId, { chatSettings: { draftInput: text } });
  } else if (store.loadMessage(threadId, place.messageId)) {
    store.changeMessage(threadId, place.messageId, { content: text });
  } else if (text.trim()) {
    // The item was never stored, or another device deleted it; the text is worth more than the order.
    store.addMessage(newCardMessage({ id: place.messageId, threadId, content: text }, clock.now()));
  }
}
