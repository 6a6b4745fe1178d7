import { newCardMessage, openTestCardStore, sharedKeys } from '#features/cards/core';
import { NoteSettingsStore } from '../state/NoteSettingsStore';
import type { StickyNoteServices } from '../state/StickyNoteServices';
import { StickyNoteState } from '../state/StickyNoteState';

/** A phone on which the note is open. */
export class NotePhone {
  private constructor(
    private readonly opened: Awaited<ReturnType<typeof openTestCardStore>>,
    readonly note: StickyNoteState,
  ) {}

  /** Two of one user, with a note that holds these todos. */
  static async openTwo(...contents: string[]): Promise<readonly [NotePhone, NotePhone]> {
    const [first, second] = [await openTestCardStore(), await openTestCardStore()];
    for (const { preferences } of [first, second]) preferences.setBoolean(sharedKeys.syncEnabled, true);
    const { id: threadId } = first.store.createThread({ title: 'Letter' });
    for (const [place, content] of contents.entries()) {
      const item = { id: `m${place}`, threadId, type: 'todo', content, sortIndex: place * 10 } as const;
      first.store.addMessage(newCardMessage(item, first.clock.now()));
    }
    const phone = await NotePhone.open(threadId, first);
    second.store.exchange.applyIncomingOperations(first.store.exchange.listPendingOperations());
    return [phone, await NotePhone.open(threadId, second)];
  }

  private static async open(threadId: string, opened: NotePhone['opened']): Promise<NotePhone> {
    const { cards, changes, clock, preferences, store } = opened;
    const thread = store.loadThread(threadId);
    if (!thread) throw new Error('The note is not here');
    const services = { cards, changes, clock, noteSettings: new NoteSettingsStore(preferences) };
    const phone = new NotePhone(opened, new StickyNoteState(thread, services as unknown as StickyNoteServices));
    await phone.note.load();
    return phone;
  }

  get store() {
    return this.opened.store;
  }

  get stored(): readonly string[] {
    return this.store.loadMessages(this.note.thread.peek().id).map(({ content }) => content);
  }

  get shown(): readonly string[] {
    return this.note.items.messages().map(({ content }) => content);
  }

  /** Types behind what stands in the field, and pauses. The caret stays. */
  async write(added: string, id = 'm0'): Promise<void> {
    this.opened.clock.advance(1000);
    this.note.items.type(id, (this.note.items.find(id)?.content ?? '') + added);
    await this.note.items.flushText();
  }

  async do(action: (note: StickyNoteState) => void): Promise<void> {
    this.opened.clock.advance(1000);
    action(this.note);
    await new Promise(setImmediate);
  }

  leave(): Promise<void> {
    return this.do((note) => note.finishEditing());
  }

  async send(to: NotePhone): Promise<void> {
    const changes = this.store.exchange.listPendingOperations();
    this.store.exchange.deletePendingOperations(changes.map(({ opId }) => opId));
    to.store.exchange.applyIncomingOperations(changes);
    to.store.exchange.endIncoming();
    await new Promise(setImmediate); // The open note takes it in.
  }
}
