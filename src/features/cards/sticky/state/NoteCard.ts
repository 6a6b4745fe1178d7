import { type ReadonlySignal, type Signal, signal } from '@preact/signals';
import {
  type CardsRepository,
  type CardThread,
  type CardThreadPatch,
  patchedThread,
  SharedText,
  type TextChange,
} from '#features/cards/core';
import type { NoteChange } from './NoteChange';
import type { NoteHistory } from './NoteHistory';

/** The card of an open note. Changes show at once, so that the next one builds on them. */
export class NoteCard {
  readonly thread: Signal<CardThread>;
  /** What stands in the title's field. */
  readonly title: ReadonlySignal<string>;
  /** The card was deleted, here or on another device. */
  readonly isGone = signal(false);
  private readonly text: SharedText;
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
    this.text = new SharedText(thread.title, {
      keepDraft: (draft) => cards.keepDraft({ threadId: thread.id, place: 'title', ...draft }),
      save: (title) => this.saveTitle(title),
      onError,
      isNeeded: true,
    });
    this.title = this.text.shown;
  }

  async load(): Promise<void> {
    const { revision } = this;
    const thread = await this.cards.loadThread(this.thread.peek().id);
    if (revision !== this.revision) return this.load();
    this.isGone.value = !thread;
    if (!thread) return;
    this.text.follow(thread.title);
    this.thread.value = thread;
  }

  /** The caret comes into the field. */
  enterTitle(): void {
    this.text.enter();
  }

  typeTitle(text: string): void {
    this.history().keepWritten([]);
    this.text.type(text);
  }

  flushTitle(): Promise<void> {
    return this.text.flush();
  }

  /** The caret leaves the field. */
  endTitle(): void {
    this.text.leave();
  }

  /** An earlier change of the title as it has to be by now. */
  adapt(title: NoteChange['title']): Pick<NoteChange, 'title'> {
    const adapted = title && this.text.adapt(title);
    return adapted ? { title: adapted } : {};
  }

  async change(patch: CardThreadPatch, titleBefore?: string): Promise<void> {
    this.show(patch);
    if (patch.title !== undefined) this.text.replace(patch.title);
    try {
      await this.cards.changeThread(this.thread.peek().id, patch, titleBefore);
    } catch (error) {
      this.onError(error);
      await this.load();
    }
  }

  private async saveTitle(title: TextChange): Promise<void> {
    const { title: before } = this.thread.peek();
    const change: NoteChange = { title };
    this.show({ title: this.text.stored });
    if (title.after !== title.before) this.history().record(change);
    try {
      await this.cards.changeThread(this.thread.peek().id, { title: title.after }, title.before); // It also ends the draft.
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
