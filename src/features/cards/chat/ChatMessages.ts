import { type Signal, signal } from '@preact/signals';
import type { CardMessage, CardsChange, CardsRepository, Conversation } from '#features/cards/core';

/** One message on the page. Its signal holds what the user sees, also before it is stored. */
export interface ChatMessage {
  readonly id: string;
  readonly message: Signal<CardMessage>;
}

const firstMessages = 48;
const moreMessages = 48;
const beforeFocus = 32;
const afterFocus = 64;
/** With more than this on the page, those farthest from what the user reads go; they come back when scrolled to. */
const mostShown = 600;

/** The stretch of a conversation that is on the page, the oldest message first. It grows where the user scrolls to. */
export class ChatMessages {
  readonly shown = signal<readonly ChatMessage[]>([]);
  readonly hasOlder = signal(false);
  readonly hasNewer = signal(false);
  private isLoadingMore = false;
  /** Rises when the stretch is replaced, so that a slower answer for the old one is dropped. */
  private stretch = 0;

  constructor(
    private readonly threadId: string,
    private readonly cards: CardsRepository,
    private readonly hidesCompleted: () => boolean,
  ) {}

  /** Shows the newest messages, or those around one of them. False when that one is gone. */
  async open(focusId: string | null = null): Promise<boolean> {
    const [older, newer] = focusId === null ? [firstMessages, 0] : [beforeFocus, afterFocus];
    const stretch = ++this.stretch;
    const found = await this.load(focusId, older, newer);
    if (stretch !== this.stretch) return true;
    if (focusId !== null && !found.messages.some((message) => message.id === focusId)) return false;
    this.shown.value = found.messages.map((message) => this.keep(message));
    this.hasOlder.value = found.hasOlder;
    this.hasNewer.value = found.hasNewer;
    return true;
  }

  loadOlder(): Promise<void> {
    return this.loadMore(this.hasOlder.peek(), this.shown.peek()[0], async (anchor, isCurrent) => {
      const found = await this.load(anchor.id, moreMessages, 0);
      if (!isCurrent()) return;
      const older = found.messages.filter((message) => message.id !== anchor.id).map((message) => this.keep(message));
      const all = [...older, ...this.shown.peek()];
      this.hasOlder.value = found.hasOlder;
      if (all.length > mostShown) this.hasNewer.value = true;
      this.shown.value = all.slice(0, mostShown);
    });
  }

  loadNewer(): Promise<void> {
    return this.loadMore(this.hasNewer.peek(), this.shown.peek().at(-1), async (anchor, isCurrent) => {
      const found = await this.load(anchor.id, 0, moreMessages);
      if (!isCurrent()) return;
      const newer = found.messages.filter((message) => message.id !== anchor.id).map((message) => this.keep(message));
      const all = [...this.shown.peek(), ...newer];
      this.hasNewer.value = found.hasNewer;
      if (all.length > mostShown) this.hasOlder.value = true;
      this.shown.value = all.slice(-mostShown);
    });
  }

  /** Shows a message that is being stored. */
  add(message: CardMessage): void {
    this.shown.value = [...this.shown.peek(), this.keep(message)].toSorted(byAge);
  }

  remove(ids: ReadonlySet<string>): void {
    this.shown.value = this.shown.peek().filter(({ id }) => !ids.has(id));
  }

  find(id: string): CardMessage | null {
    return (
      this.shown
        .peek()
        .find((item) => item.id === id)
        ?.message.peek() ?? null
    );
  }

  /** Follows what was stored by anyone, this page included. */
  async follow(change: CardsChange): Promise<void> {
    const ids = change.threads.get(this.threadId);
    if (!ids || ids.size === 0) return;
    const { stretch } = this;
    const changed = await Promise.all([...ids].map((id) => this.cards.loadMessage(this.threadId, id)));
    if (stretch !== this.stretch) return;
    const others = this.shown.peek().filter(({ id }) => !ids.has(id));
    const first = others[0]?.message.peek();
    const last = others.at(-1)?.message.peek();
    const belongs = (message: CardMessage) => {
      if (this.hidesCompleted() && message.type === 'todo' && message.isCompleted) return false;
      const isTooOld = this.hasOlder.peek() && first && message.createdAt.micros < first.createdAt.micros;
      const isTooNew = this.hasNewer.peek() && last && message.createdAt.micros > last.createdAt.micros;
      return !isTooOld && !isTooNew;
    };
    const kept = changed.filter((message) => message !== null).filter(belongs);
    this.shown.value = [...others, ...kept.map((message) => this.keep(message))].toSorted(byAge);
  }

  private load(anchorId: string | null, older: number, newer: number): Promise<Conversation> {
    const hidesCompleted = this.hidesCompleted();
    return this.cards.loadConversation(this.threadId, { anchorId, older, newer, hidesCompleted });
  }

  private async loadMore(
    hasMore: boolean,
    anchor: ChatMessage | undefined,
    load: (anchor: ChatMessage, isCurrent: () => boolean) => Promise<void>,
  ): Promise<void> {
    if (!hasMore || !anchor || this.isLoadingMore) return;
    this.isLoadingMore = true;
    const { stretch } = this;
    try {
      await load(anchor, () => stretch === this.stretch);
    } finally {
      this.isLoadingMore = false;
    }
  }

  /** A message that is on the page already keeps its signal, so that only its own bubble is drawn again. */
  private keep(message: CardMessage): ChatMessage {
    const item = this.shown.peek().find(({ id }) => id === message.id);
    if (!item) return { id: message.id, message: signal(message) };
    item.message.value = message;
    return item;
  }
}

function byAge(a: ChatMessage, b: ChatMessage): number {
  const [first, second] = [a.message.peek(), b.message.peek()];
  return first.createdAt.micros - second.createdAt.micros || (first.id < second.id ? -1 : 1);
}
