import { batch, type Signal, signal } from '@preact/signals';
import {
  type CardMessage,
  type CardsChange,
  type CardsRepository,
  type CardThread,
  countItems,
  type FirstCard,
  type ItemCounts,
} from '#features/cards/core';
import { nextPaint } from '#ui_kit';

/** With more changed cards than this, one call for all of them is faster. */
const fewCards = 20;
/** Few enough for a part to arrive between two frames. */
const cardsInPart = 25;
/** The store is busy with what goes on arriving; whoever waits for each answer before the next question gets few. */
const partsAtOnce = 8;

/** The cards of one page with their items, as the store has them. */
export class OverviewCards {
  readonly threads = signal<readonly CardThread[]>([]);
  readonly isLoading = signal(true);
  private lastLoad = 0;
  /** Those with other items, of changes that wait to be taken in; null when none do. */
  private arriving: ReadonlySet<string> | null = null;
  private takingIn: Promise<void> | null = null;
  /** Those whose items somebody follows. */
  private readonly shown = new Set<string>();
  private readonly items = new Map<string, Signal<readonly CardMessage[]>>();
  /** Of the first cards, until all their items are here. */
  private readonly firstCounts = new Map<string, ItemCounts>();

  constructor(
    private readonly cards: CardsRepository,
    private readonly belongsHere: (thread: CardThread) => boolean,
  ) {}

  threadOf(id: string): CardThread | null {
    return this.threads.value.find((thread) => thread.id === id) ?? null;
  }

  /** Whoever reads them follows the items of this card only. */
  itemsOf(id: string): readonly CardMessage[] {
    return this.itemsSignal(id).value;
  }

  countsOf(id: string): ItemCounts {
    const items = this.itemsOf(id);
    return this.firstCounts.get(id) ?? countItems(items);
  }

  /** Shows the first cards before the others are loaded, which would only delay them. */
  async showFirst(cards: readonly FirstCard[]): Promise<void> {
    if (!cards.length || !this.isLoading.value) return;
    batch(() => {
      this.keepItems(new Map(cards.map(({ thread, messages }) => [thread.id, messages])));
      for (const { thread, counts } of cards) this.firstCounts.set(thread.id, counts);
      this.threads.value = cards.map((card) => card.thread);
      this.isLoading.value = false;
    });
    await nextPaint();
  }

  /**
   * The cards come first, their items in small parts. The store answers in the order of the calls, so what arrives later
   * is newer and may replace all that is here.
   */
  async load(): Promise<void> {
    this.lastLoad += 1;
    const load = this.lastLoad;
    try {
      const threads = (await this.cards.loadThreads()).filter(this.belongsHere);
      const known = new Map(this.threads.value.map((thread) => [thread.id, thread]));
      this.threads.value = threads.map((thread) => knownIfSame(known.get(thread.id), thread));
      const ids = threads.map((thread) => thread.id);
      for (let start = 0; start < ids.length && load === this.lastLoad; start += cardsInPart) {
        this.keepItems(await this.cards.loadMessagesOf(ids.slice(start, start + cardsInPart)));
        this.isLoading.value = false;
      }
    } finally {
      this.isLoading.value = false;
    }
  }

  /** Brings only the cards up to date that a change touched. */
  async refresh({ threads }: CardsChange): Promise<void> {
    const ids = [...threads.keys()];
    if (!ids.length) return;
    const known = new Set(this.threads.value.map((thread) => thread.id));
    const idsWithItems = ids.filter((id) => threads.get(id)?.size || !known.has(id));
    if (ids.length > fewCards) return this.takeInMany(idsWithItems);
    const [items, ...changed] = await Promise.all([
      this.cards.loadMessagesOf(idsWithItems),
      ...ids.map((id) => this.cards.loadThread(id)),
    ]);
    batch(() => {
      this.keepItems(items);
      const byId = new Map(changed.filter((thread) => thread !== null).map((thread) => [thread.id, thread]));
      const others = this.threads.value.filter((thread) => !threads.has(thread.id));
      this.threads.value = [...others, ...[...byId.values()].filter(this.belongsHere)];
    });
  }

  /** Whether more cards are arriving than a page can draw at once. */
  get isTakingIn(): boolean {
    return this.takingIn !== null;
  }

  /** What changes meanwhile is taken in together, because each time all cards are read. */
  private takeInMany(idsWithItems: readonly string[]): Promise<void> {
    this.arriving = new Set([...(this.arriving ?? []), ...idsWithItems]);
    this.takingIn ??= this.takeInArriving().finally(() => {
      this.takingIn = null;
    });
    return this.takingIn;
  }

  private async takeInArriving(): Promise<void> {
    const waiting = new Set<string>();
    const takeIn = async (ids: readonly string[]) => {
      for (const id of ids) waiting.delete(id);
      await Promise.all(inParts(ids).map(async (part) => this.keepItems(await this.cards.loadMessagesOf(part))));
    };
    while (this.arriving || waiting.size) {
      const hasNews = this.arriving !== null;
      for (const id of this.arriving ?? []) waiting.add(id);
      this.arriving = null;
      for (const id of [...waiting].filter((id) => this.shown.has(id))) {
        await takeIn([id]);
        await nextPaint();
      }
      if (!hasNews) {
        // Those that nobody sees are read once, when no more changes come.
        await takeIn([...waiting].slice(0, partsAtOnce * cardsInPart));
        continue;
      }
      const threads = (await this.cards.loadThreads()).filter(this.belongsHere);
      const added = threads.map(({ id }) => id).filter((id) => waiting.has(id) && !this.items.has(id));
      await takeIn(added.slice(0, cardsInPart)); // The first ones may be drawn at once.
      this.threads.value = threads;
      await nextPaint();
    }
  }

  private itemsSignal(id: string): Signal<readonly CardMessage[]> {
    const items =
      this.items.get(id) ??
      signal<readonly CardMessage[]>([], {
        watched: () => this.shown.add(id),
        unwatched: () => this.shown.delete(id),
      });
    this.items.set(id, items);
    return items;
  }

  private keepItems(items: ReadonlyMap<string, readonly CardMessage[]>): void {
    batch(() => {
      for (const [id, messages] of items) {
        this.firstCounts.delete(id);
        const signal = this.itemsSignal(id);
        const known = signal.peek();
        signal.value = known.length ? knownIfSame(known, messages) : messages;
      }
    });
  }
}

function inParts(ids: readonly string[]): readonly (readonly string[])[] {
  const count = Math.ceil(ids.length / cardsInPart);
  return Array.from({ length: count }, (_, part) => ids.slice(part * cardsInPart, (part + 1) * cardsInPart));
}

/** What is as before stays the same object, so that nobody draws it anew. */
function knownIfSame<T>(known: T | undefined, loaded: T): T {
  return known !== undefined && JSON.stringify(known) === JSON.stringify(loaded) ? known : loaded;
}
