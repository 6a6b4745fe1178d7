import { computed, type ReadonlySignal, signal } from '@preact/signals';
import {
  type CardMessage,
  CardMessagePriority,
  type CardThread,
  CardTodoGroup,
  ungroupedTodoGroupId,
} from '#features/cards/core';
import { computedList } from './computedList';
import type { NoteItem, NoteItems } from './NoteItems';
import type { NoteSettingsStore } from './NoteSettingsStore';

/** Which items of a note are shown, and where: the chosen group, folded sections, completed todos. */
export class NoteView {
  /** Todos that were ticked a moment ago. They keep their place until the tick was seen. */
  readonly completingIds = signal<ReadonlySet<string>>(new Set());
  private readonly chosenGroupId;

  /** A group, `ungroupedTodoGroupId`, or null for all items. */
  readonly selectedGroupId = computed(() => this.knownGroupId(this.chosenGroupId.value));
  /** The lists follow the order of the note; each holds only what the chosen group has. */
  readonly openTodos = computedList(() =>
    this.shownItems((message) => message.type === 'todo' && !this.isDone(message)),
  );
  /** Sections have headers only when some todo has a priority. */
  readonly hasPriorities = computed(() => this.openTodos.value.some((todo) => todo.message.value.priority !== 'none'));
  readonly openIdeas = computedList(() =>
    this.shownItems((message) => message.type === 'idea' && !this.isDone(message)),
  );
  /** The latest first. */
  readonly completed = computedList(() => {
    const time = (item: NoteItem) => (item.message.value.completedAt ?? item.message.value.createdAt).micros;
    const done = this.shownItems((message) => message.type !== 'media' && this.isDone(message));
    return done.toSorted((a, b) => time(b) - time(a));
  });
  readonly media = computedList(() => this.items.list.filter((item) => item.message.value.type === 'media'));

  private readonly todosByPriority = CardMessagePriority.values.map((priority) => {
    const todos = computedList(() => this.openTodos.value.filter((todo) => todo.message.value.priority === priority));
    return [priority, todos] as const;
  });

  /** All places in which a todo or idea can stand. */
  readonly sections = [...this.todosByPriority.map(([, todos]) => todos), this.openIdeas, this.completed];

  constructor(
    private readonly thread: ReadonlySignal<CardThread>,
    private readonly items: NoteItems,
    private readonly settings: NoteSettingsStore,
  ) {
    this.chosenGroupId = signal(settings.selectedTodoGroup(thread.peek().id));
  }

  get collapsedPriorities(): ReadonlySet<CardMessagePriority> {
    return this.settings.todoPriorityCollapsed(this.threadId);
  }

  get isCompletedShown(): boolean {
    return this.settings.showCompletedInNote;
  }

  get isCompletedCollapsed(): boolean {
    return this.settings.completedSectionCollapsed(this.threadId);
  }

  /** The open todos of one section. */
  todosOf(priority: CardMessagePriority): ReadonlySignal<readonly NoteItem[]> {
    return new Map(this.todosByPriority).get(priority) ?? this.openTodos;
  }

  selectGroup(groupId: string | null): void {
    this.chosenGroupId.value = this.knownGroupId(groupId);
    this.settings.saveSelectedTodoGroup(this.threadId, this.chosenGroupId.value);
  }

  /** The group of an item; `ungroupedTodoGroupId` when it has none, null while the note has no groups at all. */
  groupIdOf({ groupId }: Pick<CardMessage, 'groupId'>): string | null {
    const groups = this.thread.value.chatSettings.todoGroups;
    return CardTodoGroup.resolveId(groups, groupId) ?? (groups.length > 0 ? ungroupedTodoGroupId : null);
  }

  isInGroup(message: CardMessage, groupId = this.selectedGroupId.value): boolean {
    return groupId === null || this.groupIdOf(message) === groupId;
  }

  togglePriority(priority: CardMessagePriority): void {
    const collapsed = new Set(this.collapsedPriorities);
    if (!collapsed.delete(priority)) collapsed.add(priority);
    this.settings.saveTodoPriorityCollapsed(this.threadId, collapsed);
  }

  /** Whether there are sections to fold, and whether one of them is open. */
  get foldableSections(): { readonly exist: boolean; readonly isSomeOpen: boolean } {
    const hasCompleted = this.isCompletedShown && this.completed.value.length > 0;
    const isTodoOpen = this.openTodos.value.some((todo) => !this.collapsedPriorities.has(todo.message.value.priority));
    const isSomeOpen = (this.hasPriorities.value && isTodoOpen) || (hasCompleted && !this.isCompletedCollapsed);
    return { exist: this.hasPriorities.value || hasCompleted, isSomeOpen };
  }

  toggleAllSections(): void {
    const { isSomeOpen } = this.foldableSections;
    this.settings.saveTodoPriorityCollapsed(this.threadId, new Set(isSomeOpen ? CardMessagePriority.values : []));
    this.settings.saveCompletedSectionCollapsed(this.threadId, isSomeOpen);
  }

  toggleCompletedShown(): void {
    this.settings.saveShowCompletedInNote(!this.isCompletedShown);
  }

  toggleCompletedCollapsed(): void {
    this.settings.saveCompletedSectionCollapsed(this.threadId, !this.isCompletedCollapsed);
  }

  /** Opens whatever hides an item. */
  uncover(message: CardMessage): void {
    const { type, isCompleted, priority } = message;
    if (type === 'todo' && !isCompleted && this.collapsedPriorities.has(priority)) this.togglePriority(priority);
    if (isCompleted && !this.isCompletedShown) this.toggleCompletedShown();
    if (isCompleted && this.isCompletedCollapsed) this.toggleCompletedCollapsed();
    if (type !== 'media' && !this.isInGroup(message)) this.chosenGroupId.value = this.groupIdOf(message);
  }

  private get threadId(): string {
    return this.thread.peek().id;
  }

  private isDone({ id, isCompleted }: CardMessage): boolean {
    return isCompleted && !this.completingIds.value.has(id);
  }

  private shownItems(belongs: (message: CardMessage) => boolean): readonly NoteItem[] {
    return this.items.list.filter(({ message }) => belongs(message.value) && this.isInGroup(message.value));
  }

  private knownGroupId(groupId: string | null): string | null {
    const groups = this.thread.value.chatSettings.todoGroups;
    if (groupId?.trim() === ungroupedTodoGroupId) return groups.length > 0 ? ungroupedTodoGroupId : null;
    return CardTodoGroup.resolveId(groups, groupId);
  }
}
