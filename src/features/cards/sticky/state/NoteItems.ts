import { batch, type ReadonlySignal, signal } from '@preact/signals';
import { arrivingItems, changeArriving, takeArrivingBack } from '#features/cards/attachments';
import type { CardMessage, CardsChange, CardsRepository } from '#features/cards/core';
import { isBlankEntry } from './isBlankEntry';
import { moveBetweenNotes } from './moveBetweenNotes';
import { NoteChange } from './NoteChange';
import type { NoteHistory } from './NoteHistory';
import { OpenItem } from './OpenItem';
import { compareItems, placeAt } from './sortIndexes';

/** One item on the page. Its signal holds what the user sees, also before it is stored. */
export interface NoteItem {
  readonly id: string;
  readonly message: ReadonlySignal<CardMessage>;
}

const mostSingleReads = 20;
/** Rows that moved up at once would be under the pointer before its click is over. */
const untilClickMillis = 300;

/** The items of one open note, in the order in which they are shown. */
export class NoteItems {
  private readonly open = signal<readonly OpenItem[]>([]);
  /** Rises with every change made here, so that a slower read from the store knows that it came too late. */
  private revision = 0;
  /** Blank entries wait for their first letter: whoever leaves one behind has changed nothing. */
  private readonly waitingIds = new Set<string>();
  /** The entry in which the caret is. It stays on the page as long, though others may have taken it away. */
  private entered: OpenItem | undefined;

  constructor(
    private readonly threadId: string,
    private readonly cards: CardsRepository,
    /** Gets each text as a step of its own when the typing pauses. */
    private readonly history: () => NoteHistory,
    private readonly onError: (error: unknown) => void,
  ) {}

  get list(): readonly NoteItem[] {
    return this.open.value;
  }

  get isTyping(): boolean {
    return this.open.peek().some((item) => item.text.isBeingTyped);
  }

  /** The entry in which the caret is, if others have taken it away. */
  get away(): CardMessage | null {
    return this.entered?.isAway && this.find(this.entered.id) ? this.entered.stored : null;
  }

  /** What stands on the screen, in order. Reads without following changes. */
  messages(): readonly CardMessage[] {
    return this.open.peek().map((item) => item.message.peek());
  }

  find(id: string): CardMessage | null {
    return this.findOpen(id)?.message.peek() ?? null;
  }

  /** With what others wrote in it that the page does not show yet. */
  asStored(item: CardMessage): CardMessage {
    return this.findOpen(item.id)?.stored ?? item;
  }

  /** Entries in which nobody wrote anything. */
  listBlank(): readonly CardMessage[] {
    return this.messages().filter((message) => isBlankEntry(message) && isBlankEntry(this.asStored(message)));
  }

  /** An earlier step as it has to be by now: what others wrote since stays, or goes and comes back with its item. */
  adapt({ removed = [], patched = [], ...step }: NoteChange): NoteChange {
    return {
      ...step,
      removed: removed.map((item) => this.asStored(item)),
      patched: patched.map((change) => this.findOpen(change.id)?.adapt(change) ?? change),
    };
  }

  /** Shows a change at once and stores it. When that fails, everything stands as before and the error is told. */
  async apply(change: NoteChange): Promise<boolean> {
    if (NoteChange.isEmpty(change)) return true;
    this.show(change);
    try {
      await this.store(change);
      return true;
    } catch (error) {
      this.show(NoteChange.invert(change));
      this.onError(error);
      await this.load().catch(() => {}); // What was done since may have built on the change.
      return false;
    }
  }

  /** The caret comes into an entry. */
  enter(id: string): void {
    const item = this.findOpen(id);
    if (item !== this.entered) this.leave(); // So that the steps stand in the order of writing.
    this.entered = item;
    item?.text.enter();
  }

  type(id: string, text: string): void {
    this.enter(id);
    const item = this.entered;
    if (!item) return;
    this.history().keepWritten([id]);
    item.text.shown.value = text;
    this.storeWritten(id);
    if (!this.waitingIds.has(id)) item.text.type(text);
  }

  /** The caret leaves the entry, or stays in it while the user looks at another window. */
  leave(isCaretThere = false): void {
    const { entered } = this;
    entered?.text.leave();
    if (isCaretThere) return;
    this.entered = undefined;
    if (entered?.isAway) setTimeout(() => void this.load().catch(this.onError), untilClickMillis);
  }

  /** Stores what was typed last. */
  async flushText(): Promise<void> {
    this.storeWritten();
    const texts = this.open.peek().map(({ text }) => text);
    await Promise.all(texts.filter(({ isSaved }) => !isSaved).map((text) => text.flush()));
  }

  /** Takes over the items as stored; a text that is still being typed stays. */
  async load(): Promise<void> {
    const { revision } = this;
    const stored = await this.cards.loadMessages(this.threadId);
    if (revision !== this.revision) return this.load();
    const arriving = arrivingItems(this.threadId).filter((item) => !stored.some(({ id }) => id === item.id));
    const waiting = this.open.peek().filter(({ id }) => this.waitingIds.has(id));
    this.takeOver([...stored, ...arriving], waiting);
  }

  /** Follows what was stored by anyone, this page included. */
  async follow(change: CardsChange): Promise<void> {
    const ids = [...(change.threads.get(this.threadId) ?? [])];
    if (ids.length === 0) return;
    if (ids.length > mostSingleReads) return this.load();
    const { revision } = this;
    const stored = await Promise.all(ids.map((id) => this.cards.loadMessage(this.threadId, id)));
    if (revision !== this.revision) return this.follow(change);
    const others = this.open.peek().filter((item) => !ids.includes(item.id));
    const found = stored.filter((message) => message !== null);
    this.takeOver(found, others);
  }

  private async store(change: NoteChange): Promise<void> {
    if (change.otherNote) return moveBetweenNotes(this.cards, this.threadId, change.otherNote, change);
    const { added = [], changed = [] } = NoteChange.toEdit(change);
    for (const message of added) {
      if (isBlankEntry(message)) this.waitingIds.add(message.id);
      else this.waitingIds.delete(message.id);
    }
    this.storeWritten();
    const isStored = ({ id }: { readonly id: string }) => !this.waitingIds.has(id);
    const wasStored = ({ id }: CardMessage) => !this.waitingIds.delete(id) && !takeArrivingBack(this.cards, id, true);
    const edit = {
      ...NoteChange.toEdit({ removed: (change.removed ?? []).filter(wasStored) }),
      added: added.filter((item) => isStored(item) && !takeArrivingBack(this.cards, item.id, false)),
      changed: changed.filter((item) => isStored(item) && !changeArriving(item.id, item.patch)),
    };
    if (Object.values(edit).some(({ length }) => length > 0)) await this.cards.editMessages(this.threadId, edit);
  }

  /**
   * Stores, in their places, the entries that are blank no more. The text of the one that is being typed follows by
   * itself. What could not be stored waits for the next time.
   */
  private storeWritten(typedId: string | null = null): void {
    for (const id of this.waitingIds) {
      const message = this.find(id);
      if (!message || isBlankEntry(message)) continue;
      this.waitingIds.delete(id);
      const others = this.messages().filter((other) => other.id !== id && !this.waitingIds.has(other.id));
      const position = others.filter((other) => compareItems(other, message) < 0).length;
      const { sortIndex, renumbered } = placeAt(position, others, message.createdAt.micros);
      this.show({ patched: [NoteChange.patch(message, { sortIndex }), ...renumbered] });
      const added = [{ ...message, content: id === typedId ? '' : message.content.trim(), sortIndex }];
      const patched = renumbered.filter((item) => !changeArriving(item.id, item.after));
      const edit = NoteChange.toEdit({ added, patched });
      const waitAgain = () => {
        this.waitingIds.add(id);
        return this.load();
      };
      this.cards.editMessages(this.threadId, edit).catch(waitAgain).catch(this.onError);
    }
  }

  private takeOver(stored: readonly CardMessage[], others: readonly OpenItem[]): void {
    const open = new Map(this.open.peek().map((item) => [item.id, item]));
    batch(() => {
      const items = stored.map((message) => {
        const item = open.get(message.id);
        item?.follow(message);
        return item ?? this.openItem(message);
      });
      const { entered } = this;
      const isAway = entered && entered === open.get(entered.id) && ![...others, ...items].includes(entered);
      if (isAway) entered.isAway = true;
      this.arrange([...others, ...items, ...(isAway ? [entered] : [])]);
    });
    for (const { id } of this.open.peek()) open.delete(id);
    this.history().forget(new Set(open.keys())); // Deleted elsewhere: there is nothing to take back in them.
  }

  /** Shows a change that is being stored. */
  show({ added = [], removed = [], patched = [] }: NoteChange): void {
    this.revision++;
    const items = new Map(this.open.peek().map((item) => [item.id, item]));
    // A long note that is numbered anew is looked through once, not for each of its items.
    batch(() => {
      for (const { id, after } of patched) items.get(id)?.change(after);
      for (const { id } of removed) items.delete(id);
      this.arrange([...items.values(), ...added.map((message) => this.openItem(message))]);
    });
  }

  private arrange(items: readonly OpenItem[]): void {
    const before = this.open.peek();
    const sorted = items.toSorted((a, b) => compareItems(a.message.peek(), b.message.peek()));
    const isSame = sorted.length === before.length && sorted.every((item, index) => item === before[index]);
    if (!isSame) this.open.value = sorted;
  }

  private findOpen(id: string): OpenItem | undefined {
    return this.open.peek().find((item) => item.id === id);
  }

  private openItem(message: CardMessage): OpenItem {
    return new OpenItem(message, this.cards, (change) => this.saveText(change), this.onError);
  }

  private async saveText(change: NoteChange): Promise<void> {
    this.storeWritten();
    this.revision++;
    const [text] = change.patched ?? [];
    if (text?.before.content !== text?.after.content) this.history().record(change);
    try {
      await this.cards.editMessages(this.threadId, NoteChange.toEdit(change)); // It also ends the draft.
    } catch (error) {
      this.history().drop(change);
      throw error;
    }
  }
}
