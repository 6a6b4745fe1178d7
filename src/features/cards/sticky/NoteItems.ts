import { batch, type Signal, signal } from '@preact/signals';
import { arrivingItems, changeArriving, takeArrivingBack } from '#features/cards/attachments';
import { type CardMessage, type CardsChange, type CardsRepository, TypedText } from '#features/cards/core';
import { isBlankEntry } from './isBlankEntry';
import { moveBetweenNotes } from './moveBetweenNotes';
import { NoteChange } from './NoteChange';
import type { NoteHistory } from './NoteHistory';
import { compareItems, placeAt } from './sortIndexes';

/** One item on the page. Its signal holds what the user sees, also before it is stored. */
export interface NoteItem {
  readonly id: string;
  readonly message: Signal<CardMessage>;
}

interface OpenItem extends NoteItem {
  readonly typed: TypedText;
  /** The text as the store has it; the field keeps blanks that are not stored. */
  storedText: string;
}

const textPauseMillis = 320;
const mostSingleReads = 20;

/** The items of one open note, in the order in which they are shown. */
export class NoteItems {
  private readonly open = signal<readonly OpenItem[]>([]);
  /** Rises with every change made here, so that a slower read from the store knows that it came too late. */
  private revision = 0;
  /** Blank entries wait for their first letter: whoever leaves one behind has changed nothing. */
  private readonly waitingIds = new Set<string>();
  /** The entry that the user writes in. It takes in no other text until it is left. */
  private writtenId: string | null = null;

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
    return this.open.peek().some((item) => item.typed.isBeingTyped);
  }

  /** What stands on the screen, in order. Reads without following changes. */
  messages(): readonly CardMessage[] {
    return this.open.peek().map((item) => item.message.peek());
  }

  find(id: string): CardMessage | null {
    return this.findOpen(id)?.message.peek() ?? null;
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

  type(id: string, text: string): void {
    const item = this.findOpen(id);
    if (!item) return;
    if (id !== this.writtenId) void this.flushText(); // So that the steps stand in the order of writing.
    this.writtenId = id;
    item.message.value = { ...item.message.value, content: text };
    this.storeWritten(id);
    if (!this.waitingIds.has(id)) item.typed.type(text);
  }

  /** The user leaves the entry: what stands there is later than what another device made of it meanwhile. */
  leaveWritten(): void {
    const item = this.findOpen(this.writtenId ?? '');
    this.writtenId = null;
    if (!item?.typed.isSaved) return;
    const { content } = item.message.peek();
    if (content.trim() !== item.storedText.trim()) item.typed.type(content);
  }

  /** Stores what was typed last, of one item or of all. */
  async flushText(id?: string): Promise<void> {
    this.storeWritten();
    const items = this.open.peek().filter((item) => !item.typed.isSaved && (id === undefined || id === item.id));
    await Promise.all(items.map((item) => item.typed.flush()));
  }

  /** Takes over the items as stored; a text that is still being typed stays. */
  async load(): Promise<void> {
    const { revision } = this;
    const stored = await this.cards.loadMessages(this.threadId);
    if (revision !== this.revision) return this.load();
    const arriving = arrivingItems(this.threadId).filter((item) => !stored.some(({ id }) => id === item.id));
    this.takeOver(
      [...stored, ...arriving],
      this.open.peek().filter(({ id }) => this.waitingIds.has(id)),
    );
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
    const { added = [], changed = [], deletedIds = [] } = NoteChange.toEdit(change);
    for (const message of added) {
      if (isBlankEntry(message)) this.waitingIds.add(message.id);
      else this.waitingIds.delete(message.id);
    }
    this.storeWritten();
    const isStored = ({ id }: { readonly id: string }) => !this.waitingIds.has(id);
    const edit = {
      added: added.filter((item) => isStored(item) && !takeArrivingBack(item.id, false)),
      changed: changed.filter((item) => isStored(item) && !changeArriving(item.id, item.patch)),
      deletedIds: deletedIds.filter((id) => !this.waitingIds.delete(id) && !takeArrivingBack(id, true)),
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
        if (item) this.refresh(item, message);
        return item ?? this.openItem(message);
      });
      this.arrange([...others, ...items]);
    });
  }

  /** Shows a change that is being stored. */
  show({ added = [], removed = [], patched = [] }: NoteChange): void {
    this.revision++;
    const items = new Map(this.open.peek().map((item) => [item.id, item]));
    // A long note that is numbered anew is looked through once, not for each of its items.
    batch(() => {
      for (const { id, after } of patched) {
        const item = items.get(id);
        if (!item) continue;
        item.message.value = { ...item.message.peek(), ...after };
        item.storedText = after.content ?? item.storedText;
        if (after.content !== undefined && id === this.writtenId) this.writtenId = null;
      }
      for (const { id } of removed) {
        items.delete(id);
        if (id === this.writtenId) this.writtenId = null;
      }
      this.arrange([...items.values(), ...added.map((message) => this.openItem(message))]);
    });
  }

  private arrange(items: readonly OpenItem[]): void {
    const before = this.open.peek();
    const sorted = items.toSorted((a, b) => compareItems(a.message.peek(), b.message.peek()));
    const isSame = sorted.length === before.length && sorted.every((item, index) => item === before[index]);
    if (!isSame) this.open.value = sorted;
  }

  private refresh(item: OpenItem, stored: CardMessage): void {
    const shown = item.message.peek();
    const isSame = stored.content.trim() === shown.content.trim();
    const isKept = isSame || item.id === this.writtenId || !item.typed.isSaved;
    const content = isKept ? shown.content : stored.content;
    item.storedText = stored.content;
    const next = { ...stored, content };
    if (JSON.stringify(next) !== JSON.stringify(shown)) item.message.value = next;
  }

  private findOpen(id: string): OpenItem | undefined {
    return this.open.peek().find((item) => item.id === id);
  }

  private openItem(message: CardMessage): OpenItem {
    const { threadId, id } = message;
    const typed = new TypedText({
      keepDraft: (text) => this.cards.keepDraft({ threadId, place: { messageId: id }, text }),
      save: (text) => this.saveText(item, text.trim()),
      onError: this.onError,
      pauseMillis: textPauseMillis,
    });
    const item: OpenItem = { id, message: signal(message), typed, storedText: message.content };
    return item;
  }

  private async saveText(item: OpenItem, content: string): Promise<void> {
    this.storeWritten();
    const before = item.storedText;
    const change: NoteChange = { patched: [{ id: item.id, before: { content: before }, after: { content } }] };
    this.revision++;
    item.storedText = content;
    if (content !== before) this.history().record(change);
    try {
      await this.cards.changeMessage(this.threadId, item.id, { content }); // It also ends the draft.
    } catch (error) {
      item.storedText = before;
      this.history().drop(change);
      throw error;
    }
  }
}
