import { type Signal, signal } from '@preact/signals';
import { arrivingItems, followArriving } from '#features/cards/attachments';
import type { CardMessage, CardMessagePatch, CardsChange, CardsRepository, Conversation } from '#features/cards/core';
import { hourMillis, type Time } from '#platform';
import { compareByAge } from './compareByAge';

/** One message on the page. Its signal holds what the user sees, also before it is stored. */
export interface ChatMessage {
  readonly id: string;
  readonly message: Signal<CardMessage>;
  /** It was written on this page just now. */
  readonly isNew: boolean;
}

/** As many as fill the screen with their lowest rows. Tests have no screen. */
const firstMessages = () => Math.ceil((globalThis.innerHeight ?? 800) / 54);
/** Few at a time: each row that comes costs the scrolling finger a moment. */
const moreMessages = 12;
const beforeFocus = 24;
const afterFocus = 40;
/** With more than the first number on the page, those farthest from what the user reads go, down to the second one. */
const [mostShown, keptShown] = [360, 240];
const mostSingleReads = 40;

/** The stretch of a conversation that is on the page, the oldest message first. It grows where the user scrolls to. */
export class ChatMessages {
  readonly shown = signal<readonly ChatMessage[]>([]);
  readonly hasOlder = signal(false);
  readonly hasNewer = signal(false);
  private isLoadingMore = false;
  /** Rises when the stretch is replaced, so that a slower answer for the old one is dropped. */
  private stretch = 0;
  /** Rises with every change made here, so that a slower read from the store knows that it came too late. */
  private revision = 0;

  constructor(
    private readonly threadId: string,
    private readonly cards: CardsRepository,
    private readonly hidesCompleted: () => boolean,
    /** A message that stays for now although it is completed. */
    private readonly isKept: (id: string) => boolean = () => false,
    /** Gets what a new stretch needs before it is drawn. */
    private readonly prepare: (messages: readonly CardMessage[]) => Promise<void> = async () => {},
  ) {}

  /** Shows the newest messages, or those around one of them. False when that one is gone; nothing changes then. */
  async open(focusId: string | null = null): Promise<boolean> {
    const [older, newer] = focusId === null ? [firstMessages(), 0] : [beforeFocus, afterFocus];
    const stretch = ++this.stretch;
    const found = await this.load(focusId, older, newer);
    await this.prepare(found.messages);
    if (stretch !== this.stretch) return true;
    if (focusId !== null && !found.messages.some((message) => message.id === focusId)) return false;
    this.hasOlder.value = found.hasOlder;
    this.hasNewer.value = found.hasNewer;
    this.arrange(found.messages.map((message) => this.keep(message)));
    return true;
  }

  loadOlder(): Promise<unknown> {
    const [oldest] = this.shown.peek();
    // All that were here are deleted or hidden now; there is no place from which to go on.
    if (!oldest && (this.hasOlder.peek() || this.hasNewer.peek())) return this.open();
    return this.loadMore(this.hasOlder.peek(), oldest, moreMessages, 0, (found, more) => {
      const all = [...more, ...this.shown.peek()];
      this.hasOlder.value = found.hasOlder && more.length > 0; // Rows that cannot be read must not be asked for again and again.
      const isTooLong = all.length > mostShown;
      if (isTooLong) this.hasNewer.value = true;
      this.shown.value = isTooLong ? all.slice(0, keptShown) : all;
    });
  }

  loadNewer(): Promise<void> {
    return this.loadMore(this.hasNewer.peek(), this.shown.peek().at(-1), 0, moreMessages, (found, more) => {
      const all = [...this.shown.peek(), ...more];
      this.hasNewer.value = found.hasNewer && more.length > 0;
      const isTooLong = all.length > mostShown;
      if (isTooLong) this.hasOlder.value = true;
      this.shown.value = isTooLong ? all.slice(-keptShown) : all;
    });
  }

  /**
   * The time of a message that is sent now. It comes behind the last one, which may be of a device whose clock is some
   * minutes ahead; where that is ahead by more, a true time is worth more than the order.
   */
  timeOfNext(now: Time): Time {
    const last = this.shown.peek().at(-1)?.message.peek().createdAt.micros ?? 0;
    const isSlightlyAhead = last >= now.micros && last < now.micros + hourMillis * 1000;
    return isSlightlyAhead ? { ...now, micros: last + 1 } : now;
  }

  /** Shows a message that is being stored. */
  add(message: CardMessage): void {
    this.revision++;
    this.arrange([...this.shown.peek(), { id: message.id, message: signal(message), isNew: true }]);
  }

  remove(id: string): void {
    this.revision++;
    this.shown.value = this.shown.peek().filter((item) => item.id !== id);
  }

  /** Shows a change that is being stored. */
  patch(id: string, patch: CardMessagePatch): void {
    this.revision++;
    const item = this.shown.peek().find((other) => other.id === id);
    if (item) item.message.value = { ...item.message.value, ...patch };
  }

  find(id: string): CardMessage | null {
    const item = this.shown.peek().find((other) => other.id === id);
    return item?.message.peek() ?? null;
  }

  /** Follows what was stored by anyone, this page included. */
  async follow(change: CardsChange): Promise<void> {
    const ids = change.threads.get(this.threadId);
    if (!ids?.size) return;
    if (ids.size > mostSingleReads) return this.reload();
    const { stretch, revision } = this;
    const changed = await Promise.all([...ids].map((id) => this.cards.loadMessage(this.threadId, id)));
    if (stretch !== this.stretch) return;
    if (revision !== this.revision) return this.follow(change);
    const others = this.shown.peek().filter(({ id }) => !ids.has(id));
    const kept = changed.filter((message) => message !== null && this.belongsBeside(others, message));
    this.arrange([...others, ...kept.map((message) => this.keep(message as CardMessage))]);
  }

  /** Shows the messages whose files are still being taken in, until the given function is called. */
  followArriving(): () => void {
    return followArriving(this.threadId, {
      add: (messages) => {
        if (!this.hasNewer.peek()) for (const message of messages) this.add(message);
      },
      replace: (message) => this.patch(message.id, message),
      remove: ({ id }) => this.remove(id),
    });
  }

  /** Reads what is on the page anew, for example when completed todos are hidden from now on. */
  async reload(): Promise<void> {
    const shown = this.shown.peek();
    const anchorId = this.hasNewer.peek() ? (shown.at(-1)?.id ?? null) : null;
    const stretch = ++this.stretch;
    const found = await this.load(anchorId, Math.max(shown.length, firstMessages()), 0);
    if (stretch !== this.stretch) return;
    this.hasOlder.value = found.hasOlder;
    this.arrange(found.messages.map((message) => this.keep(message)));
  }

  /** Takes away what was kept until now. */
  hideCompleted(): void {
    this.arrange(this.shown.peek().filter(({ message }) => !this.isHidden(message.peek())));
  }

  private isHidden({ id, type, isCompleted }: CardMessage): boolean {
    return this.hidesCompleted() && type === 'todo' && isCompleted && !this.isKept(id);
  }

  private belongsBeside(others: readonly ChatMessage[], message: CardMessage): boolean {
    if (this.isHidden(message)) return false;
    const [first, last] = [others[0]?.message.peek(), others.at(-1)?.message.peek()];
    const isTooOld = this.hasOlder.peek() && first && message.createdAt.micros < first.createdAt.micros;
    const isTooNew = this.hasNewer.peek() && last && message.createdAt.micros > last.createdAt.micros;
    return !isTooOld && !isTooNew;
  }

  private async load(anchorId: string | null, older: number, newer: number): Promise<Conversation> {
    const hidesCompleted = this.hidesCompleted();
    const found = await this.cards.loadConversation(this.threadId, { anchorId, older, newer, hidesCompleted });
    if (found.hasNewer) return found;
    const arriving = arrivingItems(this.threadId).filter((item) => !found.messages.some(({ id }) => id === item.id));
    return { ...found, messages: [...found.messages, ...arriving] };
  }

  private async loadMore(
    hasMore: boolean,
    anchor: ChatMessage | undefined,
    older: number,
    newer: number,
    show: (found: Conversation, more: readonly ChatMessage[]) => void,
  ): Promise<void> {
    if (!hasMore || !anchor || this.isLoadingMore) return;
    this.isLoadingMore = true;
    const { stretch } = this;
    try {
      const found = await this.load(anchor.id, older, newer);
      if (stretch !== this.stretch) return;
      const known = new Set(this.shown.peek().map(({ id }) => id));
      show(
        found,
        found.messages.filter(({ id }) => !known.has(id)).map((message) => this.keep(message)),
      );
    } finally {
      this.isLoadingMore = false;
    }
  }

  private arrange(items: readonly ChatMessage[]): void {
    const before = this.shown.peek();
    const sorted = items.toSorted((a, b) => compareByAge(a.message.peek(), b.message.peek()));
    const isSame = sorted.length === before.length && sorted.every((item, index) => item === before[index]);
    if (!isSame) this.shown.value = sorted;
  }

  /** A message that is on the page already keeps its signal, so that only its own bubble is drawn again. */
  private keep(message: CardMessage): ChatMessage {
    const item = this.shown.peek().find(({ id }) => id === message.id);
    if (!item) return { id: message.id, message: signal(message), isNew: false };
    if (JSON.stringify(item.message.peek()) !== JSON.stringify(message)) item.message.value = message;
    return item;
  }
}
