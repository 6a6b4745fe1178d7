import { type Signal, signal } from '@preact/signals';
import { type CardMessage, type CardsRepository, SharedText } from '#features/cards/core';
import type { MessageChange, NoteChange } from './NoteChange';

const textPauseMillis = 320;

/** An item of an open note, with the text that is being written in it. */
export class OpenItem {
  readonly id: string;
  readonly message: Signal<CardMessage>;
  readonly text: SharedText;

  constructor(
    message: CardMessage,
    cards: CardsRepository,
    save: (change: NoteChange) => Promise<void>,
    onError: (error: unknown) => void,
  ) {
    const { id, threadId, content } = message;
    this.id = id;
    this.message = signal(message);
    this.text = new SharedText(content, {
      keepDraft: (text) => cards.keepDraft({ threadId, place: { messageId: id }, text }),
      save: ({ before, after }) => save({ patched: [{ id, before: { content: before }, after: { content: after } }] }),
      onError,
      pauseMillis: textPauseMillis,
    });
  }

  /** The field keeps blanks that are not stored, and what others wrote may not stand in it yet. */
  get stored(): CardMessage {
    return { ...this.message.peek(), content: this.text.stored };
  }

  /** Shows what the store has. A text that is written in stays. */
  refresh(stored: CardMessage, isWritten: boolean): void {
    const shown = this.message.peek();
    const next = { ...stored, content: this.text.follow(stored.content, shown.content, isWritten) };
    if (JSON.stringify(next) !== JSON.stringify(shown)) this.message.value = next;
  }

  /** What was changed earlier, as it has to be by now. */
  adapt(change: MessageChange): MessageChange {
    const { content: from, ...before } = change.before;
    const { content: to, ...after } = change.after;
    if (from === undefined || to === undefined) return change;
    const text = this.text.adapt({ before: from, after: to });
    if (!text) return { id: this.id, before, after };
    return { id: this.id, before: { ...before, content: text.before }, after: { ...after, content: text.after } };
  }

  leave(): void {
    const message = this.message.peek();
    const content = this.text.leave(message.content);
    if (content !== message.content) this.message.value = { ...message, content };
  }
}
