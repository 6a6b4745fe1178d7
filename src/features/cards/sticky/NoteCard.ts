import { type Signal, signal } from '@preact/signals';
import {
  type CardsRepository,
  type CardThread,
  type CardThreadPatch,
  patchedThread,
  TypedText,
} from '#features/cards/core';
import type { NoteChange } from './NoteChange';
import type { NoteHistory } from './NoteHistory';

/** The card of an open note. Changes show at once, so that the next one builds on them. */
export class NoteCard {
  readonly thread: Signal<CardThread>;
  /** What stands in the title's field. */
  readonly title: Signal<string>;
  /** The card was deleted, here or on another device. */
  readonly isGone = signal(false);
  private readonly typedTitle: TypedText;
  /** While the user writes in the field, it takes in no other title. */
  private isWritten = false;
  /** Rises with every change made here, so that a slower read from the store knows that it came too late. */
  private revision = 0;

  constructor(
    thread: CardThread,
    private readonly cards: CardsRepository,
    /** Gets each title as a step of its own when the typing pauses. */
    private readonly history: () => NoteHistory,
    private readonly onError: (error: unknown) => void,
  ) {
    this.thread = signal(thread);
    this.title = signal(thread.title);
    this.typedTitle = new TypedText({
      keepDraft: (text) => cards.keepDraft({ threadId: thread.id, place: 'title', text }),
      save: (text) => this.saveTitle(text.trim()),
      onError,
    });
  }

  async load(): Promise<void> {
    const { revision } = this;
    const thread = await this.cards.loadThread(this.thread.peek().id);
    if (revision !== this.revision) return this.load();
    if (!thread) {
      this.isGone.value = true;
      return;
    }
    const shown = this.title.peek().trim();
    const isEmptied = !shown && this.thread.peek().title.trim() !== ''; // The field waits for the next title.
    const isKept = this.isWritten || !this.typedTitle.isSaved || isEmptied;
    if (!isKept && shown !== thread.title.trim()) this.title.value = thread.title;
    this.thread.value = thread;
  }

  typeTitle(text: string): void {
    this.isWritten = true;
    this.title.value = text;
    this.typedTitle.type(text);
  }

  flushTitle(): Promise<void> {
    return this.typedTitle.flush();
  }

  /** The user left the field. In place of an emptied title, the one that is kept comes back. */
  endTitle(): void {
    const { title } = this.thread.peek();
    const written = this.title.value.trim();
    // What another device called it meanwhile is the earlier change.
    if (this.isWritten && written && written !== title.trim()) this.typedTitle.type(written);
    this.isWritten = false;
    void this.flushTitle();
    if (!written) this.title.value = title;
  }

  async change(patch: CardThreadPatch): Promise<void> {
    this.show(patch);
    if (patch.title !== undefined) {
      this.title.value = patch.title;
      this.isWritten = false;
    }
    try {
      await this.cards.changeThread(this.thread.peek().id, patch);
    } catch (error) {
      this.onError(error);
      await this.load();
    }
  }

  /** An emptied title is never stored; the card keeps its old one. */
  private async saveTitle(title: string): Promise<void> {
    const { id, title: before } = this.thread.peek();
    const after = title || before;
    const change: NoteChange = { title: { before, after } };
    this.show({ title: after });
    if (after !== before) this.history().record(change);
    try {
      await this.cards.changeThread(id, { title: after }); // It also ends the draft.
    } catch (error) {
      this.show({ title: before });
      this.history().drop(change);
      throw error;
    }
  }

  private show(patch: CardThreadPatch): void {
    this.revision++;
    this.thread.value = patchedThread(this.thread.peek(), patch);
  }
}
