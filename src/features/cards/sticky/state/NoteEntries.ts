import { computed, signal } from '@preact/signals';
import {
  type CardMessage,
  type CardMessagePriority,
  CardMessageReference,
  type CardMessageType,
  prioritiesFromHighest,
  TodoRules,
  ungroupedTodoGroupId,
} from '#features/cards/core';
import { askCompletedReminderChoice, editItemReminder, isReminderPending } from '#features/cards/reminders';
import type { ReminderTarget } from '#features/cards/reminders/store';
import { hasGoneOn, passEarlyText } from '#ui_kit';
import { earlyEntries } from './earlyEntries';
import { isBlankEntry } from './isBlankEntry';
import { titleEditorId } from './NoteEditing';
import { newEntryPosition } from './newEntryPosition';
import type { StickyNoteState } from './StickyNoteState';

type EntryType = 'todo' | 'idea';

const celebratedCompletions = 3;
const quickCompletionMillis = 2000;

/** What the user can do with the todos and ideas of an open note. */
export class NoteEntries {
  /** Rises when several todos were completed quickly, one after the other. */
  readonly celebrationCounter = signal(0);
  /** Nothing was written yet below the title. */
  readonly areBlank = computed(() => this.note.items.list.every(({ message }) => isBlankEntry(message.value)));
  private quickCompletions = 0;
  private completionTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly note: StickyNoteState) {}

  /** Adds a blank entry where entries of its kind end, and puts the caret into it. */
  add(type: EntryType, options: { priority?: CardMessagePriority; reference?: CardMessageReference } = {}): void {
    const { note } = this;
    const { priority, groupId } = this.placeOfNewEntry(type, options.priority);
    const reference = options.reference ?? null;
    const blank = note.items.messages().findLast((message) => !(message.type === 'todo' && message.isCompleted));
    if (blank && isBlankEntry(blank) && blank.type === type && !reference && note.items.messages().length === 1) {
      note.editing.focus(blank.id);
      return;
    }
    const isSorted = type === 'todo' && this.hasPriorities();
    const isReused = blank && isBlankEntry(blank) && (blank.type !== type || reference) && !isSorted;
    if (isReused) {
      void note.changeItem(blank.id, { type, groupId, priority, reference: reference ?? blank.reference });
      note.editing.focus(blank.id);
      return;
    }
    const isInGroup = (message: CardMessage) =>
      note.view.isInGroup(message, groupId ?? note.view.selectedGroupId.value);
    const position = newEntryPosition(note.items.messages(), { type, priority }, isInGroup);
    note.insertItem(position, { type, priority, groupId, reference });
  }

  /** In a new note, until the first letter of a title or an entry. */
  get areUnwritten(): boolean {
    return !this.note.card.title.peek().trim() && this.areBlank.peek();
  }

  /** A new note is ready for typing: in an entry as a tap on the empty page adds it, else in the title. */
  begin(): void {
    const { editing, services, isLoaded, isReadOnly } = this.note;
    if (!isLoaded.value || isReadOnly) return;
    if (!this.areUnwritten || editing.activeEditorId.value || hasGoneOn()) {
      void this.addEarlyText(); // Somebody was quicker, and is in the title or at a button.
      return;
    }
    if (services.noteSettings.blankTapDefaultType === 'none') editing.focus(titleEditorId);
    else this.addByBlankTap();
    this.note.history.forget(new Set(this.note.items.messages().map(({ id }) => id))); // The user has done nothing yet.
  }

  /** What was typed before the note was there, when the user has gone to another field since. */
  private async addEarlyText(): Promise<void> {
    const { note } = this;
    await passEarlyText(async (text) => {
      const added = earlyEntries(text, note.thread.peek(), note.services);
      if (!(await note.change({ added }))) throw new Error('The text goes on waiting');
    });
  }

  /** Enter in the title: a new note goes on in its first entry. */
  leaveTitle(): void {
    const { noteSettings } = this.note.services;
    if (this.areBlank.peek() && noteSettings.blankTapDefaultType !== 'none') this.addByBlankTap();
    else this.note.finishEditing();
  }

  /** A tap below the last row: where a blank entry waits already, there is no second one. */
  addByBlankTap(): void {
    const { editing, items, services, view } = this.note;
    if (view.ticked.areMoving()) return; // It was meant for a row that stood there.
    const type = services.noteSettings.blankTapDefaultType;
    const isWaiting = (message: CardMessage) =>
      isBlankEntry(message) &&
      (message.id === editing.activeEditorId.value || (message.type === type && view.isInGroup(message)));
    const blank = items.messages().findLast(isWaiting);
    if (blank) editing.focus(blank.id);
    else if (type !== 'none') this.add(type);
  }

  /** Adds a blank entry of the same kind right below another one. */
  addBelow(id: string, reference: CardMessageReference | null = null): void {
    const { note } = this;
    const messages = note.items.messages();
    const index = messages.findIndex((message) => message.id === id);
    const anchor = messages[index];
    if (!anchor) return;
    const type = anchor.type === 'media' ? 'idea' : anchor.type;
    if (anchor.isCompleted) {
      this.add(type, reference ? { reference } : {}); // What is open does not stand below what is done.
      return;
    }
    const priority = anchor.type === 'todo' ? anchor.priority : 'none';
    note.insertItem(index + 1, { type, priority, groupId: this.groupBelow(anchor), reference });
  }

  /** Adds an entry below that quotes the item. */
  quote(id: string): void {
    const message = this.note.items.find(id);
    if (message) this.addBelow(id, CardMessageReference.to(message));
  }

  /** Ticks an item or opens it again. A blank todo is written first. */
  async toggleCompleted(id: string): Promise<void> {
    const { note } = this;
    const { navigator, clock } = note.services;
    const before = note.items.find(id);
    if (!before) return;
    if (before.type === 'todo' && isBlankEntry(before)) {
      note.editing.focus(id);
      return;
    }
    const isReminded = !before.isCompleted && isReminderPending(note.services, this.reminderTarget(before));
    const choice = isReminded ? await askCompletedReminderChoice(navigator) : 'clearReminder';
    const message = note.items.find(id);
    if (choice === 'cancel' || message?.isCompleted !== before.isCompleted) return; // Others were quicker.
    if (!note.view.ticked.keep(message)) return;
    const isCompleted = !message.isCompleted;
    if (isCompleted && note.editing.activeEditorId.value === id) note.finishEditing();
    if (isCompleted && message.type === 'todo') this.countCompletion();
    void note.changeItem(id, TodoRules.toggleCompleted(message, clock.now(), choice === 'keepReminder'));
  }

  /** Asks when to remind of an item. A blank one is written first. */
  async editReminder(id: string): Promise<void> {
    const { note } = this;
    const before = note.items.find(id);
    if (before && isBlankEntry(before)) {
      note.editing.focus(id);
      return;
    }
    note.finishEditing();
    const message = note.items.find(id);
    if (message) await editItemReminder(note.services, note.thread.peek(), message);
  }

  reminderTarget(item: CardMessage): ReminderTarget {
    return { card: this.note.thread.peek(), item };
  }

  /** Turns a todo into an idea, and anything else into an open todo. Gives what it is now. */
  toggleKind(id: string): CardMessageType | null {
    const message = this.note.items.find(id);
    if (!message) return null;
    const change = TodoRules.toggleKind(message, 'note');
    void this.note.changeItem(id, change);
    return change.type;
  }

  /** The todo goes to the end of its new section. */
  changePriority(id: string, priority: CardMessagePriority): void {
    const { note } = this;
    const message = note.items.find(id);
    if (message?.type !== 'todo' || message.priority === priority) return;
    const others = note.items.messages().filter((other) => other.id !== id);
    const position = newEntryPosition(others, { type: 'todo', priority }, () => true);
    void note.moveItem(id, position, { priority });
  }

  /** `ungroupedTodoGroupId` takes the item out of its group. */
  changeGroup(id: string, groupId: string): void {
    void this.note.changeItem(id, { groupId: groupId === ungroupedTodoGroupId ? null : groupId });
  }

  /** A new todo joins the one that is being written, else the highest priority that can be seen. */
  private placeOfNewEntry(type: EntryType, priority: CardMessagePriority | undefined) {
    const { view, items, editing } = this.note;
    const selected = view.selectedGroupId.value;
    const active = items.find(editing.activeEditorId.value ?? '');
    const isNeighbour = active && active.type !== 'media' && !active.isCompleted && view.isInGroup(active);
    const groupId = selected ? withoutMarker(selected) : isNeighbour && !priority ? this.groupBelow(active) : null;
    if (type === 'idea') return { groupId, priority: 'none' as const };
    if (priority || !this.hasPriorities()) return { groupId, priority: priority ?? 'none' };
    if (isNeighbour && active.type === 'todo') return { groupId, priority: active.priority };
    return { groupId, priority: this.firstVisiblePriority() };
  }

  private firstVisiblePriority(): CardMessagePriority {
    const { view } = this.note;
    const used = new Set(view.openTodos.value.map((todo) => todo.message.value.priority));
    const priorities = prioritiesFromHighest.filter((priority) => used.has(priority));
    const visible = priorities.find((priority) => !view.collapsedPriorities.has(priority));
    if (visible) return visible;
    const [first = 'none'] = priorities;
    if (view.collapsedPriorities.has(first)) view.togglePriority(first);
    return first;
  }

  private hasPriorities(): boolean {
    return this.note.view.openTodos.value.some((todo) => todo.message.value.priority !== 'none');
  }

  private groupBelow(anchor: CardMessage): string | null {
    return withoutMarker(this.note.view.selectedGroupId.value ?? this.note.view.groupIdOf(anchor));
  }

  private countCompletion(): void {
    clearTimeout(this.completionTimer);
    this.quickCompletions = (this.quickCompletions + 1) % celebratedCompletions;
    if (this.quickCompletions === 0) this.celebrationCounter.value++;
    else this.completionTimer = setTimeout(() => (this.quickCompletions = 0), quickCompletionMillis);
  }
}

function withoutMarker(groupId: string | null): string | null {
  return groupId === ungroupedTodoGroupId ? null : groupId;
}
