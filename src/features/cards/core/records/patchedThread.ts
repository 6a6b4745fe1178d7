import type { CardChatSettings } from './CardChatSettings';
import type { CardStickySettings } from './CardStickySettings';
import type { CardThread } from './CardThread';

/** Fields to replace. Settings are replaced one by one, too, so that two screens never undo each other's. */
export interface CardThreadPatch
  extends Partial<
    Omit<CardThread, 'id' | 'preview' | 'previewType' | 'chatSettings' | 'stickySettings' | 'createdAt'>
  > {
  readonly chatSettings?: Partial<CardChatSettings>;
  readonly stickySettings?: Partial<CardStickySettings>;
}

export function patchedThread(
  card: CardThread,
  { chatSettings, stickySettings, ...fields }: CardThreadPatch,
): CardThread {
  return {
    ...card,
    ...fields,
    chatSettings: { ...card.chatSettings, ...chatSettings },
    stickySettings: { ...card.stickySettings, ...stickySettings },
  };
}
