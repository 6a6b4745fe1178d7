import { type Signal, signal } from '@preact/signals';
import type { CardMessage, CardsRepository, CardThread } from '#features/cards/core';

/** The card of an open conversation. Whoever goes on writing in it keeps it, though somebody else deletes it meanwhile. */
export class ChatCard {
  readonly thread: Signal<CardThread>;
  /** It was deleted, here or on another device. */
  readonly isGone = signal(false);
  /** All messages, as long as the card lies in the trash: once it is deleted for ever, they can't be read any more. */
  private trashed: readonly CardMessage[] = [];

  constructor(
    thread: CardThread,
    private readonly cards: CardsRepository,
    private readonly messagesOnPage: () => readonly CardMessage[],
    private readonly onError: (error: unknown) => void,
  ) {
    this.thread = signal(thread);
  }

  async load(): Promise<void> {
    const { id } = this.thread.peek();
    const thread = await this.cards.loadThread(id);
    const isGone = !thread || thread.deletedAt !== null;
    if (!isGone) this.thread.value = thread;
    this.isGone.value = isGone;
    if (thread) this.trashed = isGone ? await this.cards.loadMessages(id) : [];
  }

  async rename(title: string, titleBefore: string): Promise<void> {
    this.keepWritten();
    const before = this.thread.peek();
    this.thread.value = { ...before, title };
    try {
      await this.cards.changeThread(before.id, { title }, titleBefore);
    } catch (error) {
      this.onError(error);
      await this.load().catch(this.onError);
    }
  }

  /** Called with every letter, and before the message is sent. */
  keepWritten(): void {
    if (!this.isGone.peek()) return;
    this.isGone.value = false;
    const items = this.trashed.length > 0 ? this.trashed : this.messagesOnPage();
    this.cards.bringBack({ card: this.thread.peek(), writtenId: null, items }).catch((error) => {
      this.onError(error);
      this.isGone.value = true; // The next letter tries again.
    });
  }
}
