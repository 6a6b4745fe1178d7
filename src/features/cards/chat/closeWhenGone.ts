import { isWriting, type OpenPage } from '#ui_kit';
import type { ThreadChatPageState } from './state/ThreadChatPageState';

/** Closes the page of a deleted conversation, but not under somebody's hands: the next letter may keep it. */
export function closeWhenGone({ card, composer }: ThreadChatPageState, page: OpenPage): () => void {
  const isHeld = () => {
    const isAtComposer = document.activeElement?.closest('.chat-composer');
    return isAtComposer ? composer.hasText.peek() : isWriting();
  };
  const close = () => {
    if (card.isGone.peek() && !isHeld()) page.close();
  };
  const closeSoon = () => void setTimeout(close); // Between two fields, the focus is nowhere for a moment.
  document.addEventListener('focusout', closeSoon);
  const stop = card.isGone.subscribe(close);
  return () => {
    document.removeEventListener('focusout', closeSoon);
    stop();
  };
}
