import { signal } from '@preact/signals';
import {
  type CardMessage,
  type CardMessageAuthor,
  type CardMessageReference,
  type CardsRepository,
  newCardMessage,
  TypedText,
} from '#features/cards/core';
import type { Clock } from '#platform';

const pauseMillis = 320;

/** The message that is being written. Its text stays with the card until it is sent. */
export class ChatComposer {
  readonly text = signal('');
  readonly composerType = signal<'idea' | 'todo'>('idea');
  readonly author = signal<CardMessageAuthor>('sender');
  /** What the message will quote. */
  readonly reference = signal<CardMessageReference | null>(null);
  private isTouched = false;
  private readonly typed: TypedText;

  constructor(
    private readonly threadId: string,
    cards: CardsRepository,
    private readonly clock: Clock,
    onError: (error: unknown) => void,
  ) {
    this.typed = new TypedText({
      keepDraft: (text) => cards.keepDraft({ threadId, place: 'chatInput', text }),
      save: (draftInput) => cards.changeThread(threadId, { chatSettings: { draftInput } }),
      onError,
      pauseMillis,
    });
  }

  /** Shows the stored draft, unless something was done here already. */
  begin(draft: string, type = this.composerType.peek()): void {
    if (this.isTouched) return;
    this.text.value = draft;
    this.composerType.value = type;
  }

  type(text: string): void {
    this.isTouched = true;
    this.text.value = text;
    this.typed.type(text);
  }

  toggleType(): void {
    this.isTouched = true;
    this.composerType.value = this.composerType.value === 'idea' ? 'todo' : 'idea';
  }

  switchAuthor(): void {
    this.author.value = this.author.value === 'sender' ? 'receiver' : 'sender';
  }

  /** Gives the written message and leaves the field empty for the next one; null when there is no text. */
  take(): CardMessage | null {
    const content = this.text.value.trim();
    if (!content) return null;
    const [type, author, reference] = [this.composerType.value, this.author.value, this.reference.value];
    const message = newCardMessage({ threadId: this.threadId, content, type, author, reference }, this.clock.now());
    this.isTouched = true;
    this.typed.forget(); // The store ends the draft when it has the message.
    this.text.value = '';
    this.reference.value = null;
    return message;
  }

  /** A message that could not be sent is a draft again, before whatever was typed since. */
  putBack({ content, reference }: CardMessage): void {
    this.type([content, this.text.value].filter(Boolean).join('\n'));
    this.reference.value ??= reference;
  }

  flush(): Promise<void> {
    return this.typed.flush();
  }
}
