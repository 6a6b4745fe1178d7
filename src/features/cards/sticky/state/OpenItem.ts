import { computed, type ReadonlySignal, type Signal, signal } from '@preact/signals';
import { type CardMessage, type CardMessagePatch, type CardsRepository, SharedText } from '#features/cards/core';
import type { MessageChange, NoteChange } from './NoteChange';

const textPauseMillis = 320;

/** An item of an open note, with the text that is being written in it. */
export class OpenItem {
  readonly id: string;
  /** As it stands on the page. */
  readonly message: ReadonlySignal<CardMessage>;
  readonly text: SharedText;
  /** Others moved or deleted it while the caret was in it. */
  isAway = false;
  private readonly others: Signal<Omit<CardMessage, 'content'>>;

  constructor(
    { content, ...others }: CardMessage,
    cards: CardsRepository,
    save: (change: NoteChange) => Promise<void>,
    onError: (error: unknown) => void,
  ) {
    const { id, threadId } = others;
    this.id = id;
    this.text = new SharedText(content, {
      keepDraft: (draft) => cards.keepDraft({ threadId, place: { messageId: id }, ...draft }),
      save: ({ before, after }) => save({ patched: [{ id, before: { content: before }, after: { content: after } }] }),
      onError,
      pauseMillis: textPauseMillis,
    });
    this.others = signal(others);
    this.message = computed(() => ({ ...this.others.value, content: this.text.shown.value }));
  }

  /** The field keeps blanks that are not stored, and what others wrote may not stand in it yet. */
  get stored(): CardMessage {
    return { ...this.message.peek(), content: this.text.stored };
  }

  /** The store has this now. */
  follow({ content, ...others }: CardMessage): void {
    this.isAway = false;
    this.text.follow(content);
    if (JSON.stringify(others) !== JSON.stringify(this.others.peek())) this.others.value = others;
  }

  /** Shows a change that is being stored. */
  change({ content, ...others }: CardMessagePatch): void {
    if (content !== undefined) this.text.replace(content);
    this.others.value = { ...this.others.peek(), ...others };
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
}
