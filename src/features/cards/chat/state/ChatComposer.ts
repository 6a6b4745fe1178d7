import { computed, signal } from '@preact/signals';
import {
  type CardMessage,
  type CardMessageAuthor,
  type CardMessageReference,
  type CardsRepository,
  newCardMessage,
  TypedText,
} from '#features/cards/core';
import type { Clock, Time } from '#platform';
import { UnsentChoices } from './UnsentChoices';

const pauseMillis = 320;

/** The message that is being written. It stays with the card until it is sent, with its side, its kind and its quote. */
export class ChatComposer {
  readonly text = signal('');
  readonly composerType = signal<'idea' | 'todo'>('idea');
  readonly author = signal<CardMessageAuthor>('sender');
  /** What the message will quote. */
  readonly reference = signal<CardMessageReference | null>(null);
  readonly hasText = computed(() => this.text.value.trim() !== '');
  private isTouched = false;
  private readonly typed: TypedText;

  constructor(
    private readonly threadId: string,
    private readonly cards: CardsRepository,
    private readonly clock: Clock,
    /** Called before each letter is kept, and before the message is sent. */
    private readonly onWrite: () => void,
    private readonly onError: (error: unknown) => void,
  ) {
    this.typed = new TypedText({
      keepDraft: (text) => cards.keepDraft({ threadId, place: 'chatInput', text }),
      save: (draftInput) => cards.changeThread(threadId, { chatSettings: { draftInput } }),
      onError,
      pauseMillis,
    });
  }

  /** Shows the stored draft, unless something was done here already. */
  begin(draft: string, choices: Partial<UnsentChoices> = {}): void {
    if (this.isTouched) return;
    this.text.value = draft;
    this.show(choices);
  }

  /** How the stored draft will be sent; null when there is none. */
  async loadChoices(): Promise<UnsentChoices | null> {
    return UnsentChoices.fromText(await this.cards.loadDraft(this.threadId, 'chatChoices'), this.clock.now());
  }

  type(text: string): void {
    const hadText = this.hasText.peek();
    this.isTouched = true;
    this.text.value = text;
    if (this.hasText.peek()) this.onWrite();
    this.typed.type(text);
    if (hadText !== this.hasText.peek()) this.keepChoices();
  }

  toggleType(): void {
    this.choose({ type: this.composerType.peek() === 'idea' ? 'todo' : 'idea' });
  }

  switchAuthor(): void {
    this.choose({ author: this.author.peek() === 'sender' ? 'receiver' : 'sender' });
  }

  quote(reference: CardMessageReference | null): void {
    this.choose({ reference });
  }

  /** Gives the written message and leaves the field empty for the next one; null when there is no text. */
  take(sentAt: Time): CardMessage | null {
    const content = this.text.value.trim();
    if (!content) return null;
    this.onWrite();
    const [type, author, reference] = [this.composerType.value, this.author.value, this.reference.value];
    const message = newCardMessage({ threadId: this.threadId, content, type, author, reference }, sentAt);
    this.isTouched = true;
    this.typed.forget(); // The store ends the draft when it has the message.
    this.text.value = '';
    this.reference.value = null;
    return message;
  }

  /** A message that could not be sent is a draft again, before whatever was typed since. */
  putBack({ content, reference }: CardMessage): void {
    this.type([content, this.text.value].filter(Boolean).join('\n'));
    if (!this.reference.peek()) this.quote(reference);
  }

  flush(): Promise<void> {
    return this.typed.flush();
  }

  private choose(choices: Partial<UnsentChoices>): void {
    this.isTouched = true;
    this.show(choices);
    if (this.hasText.peek()) this.keepChoices();
  }

  private show(choices: Partial<UnsentChoices>): void {
    const { type, author, reference } = { ...this.choices, ...choices };
    this.composerType.value = type;
    this.author.value = author;
    this.reference.value = reference;
  }

  private get choices(): UnsentChoices {
    return { type: this.composerType.peek(), author: this.author.peek(), reference: this.reference.peek() };
  }

  private keepChoices(): void {
    const text = this.hasText.peek() ? UnsentChoices.toText(this.choices) : '';
    this.cards.keepDraft({ threadId: this.threadId, place: 'chatChoices', text }).catch(this.onError);
  }
}
