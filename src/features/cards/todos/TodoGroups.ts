import trash from 'icon:ic:round-delete-outline';
import { computed, type ReadonlySignal } from '@preact/signals';
import {
  type CardChatSettings,
  type CardMessage,
  type CardsRepository,
  type CardThread,
  type CardThreadPatch,
  CardTodoGroup,
  ungroupedTodoGroupId,
} from '#features/cards/core';
import { texts } from '#l10n';
import { askChoice, type Navigator } from '#ui_kit';
import { TodoGroupEntry } from './TodoGroupEntry';
import { freeTodoGroupColor, todoGroupColor } from './todoGroupColors';

/** The open note, as far as its groups concern it. */
interface GroupedNote {
  readonly thread: ReadonlySignal<CardThread>;
  readonly items: { readonly list: readonly { readonly message: ReadonlySignal<CardMessage> }[] };
  readonly services: { readonly cards: CardsRepository; readonly navigator: Navigator };
  readonly history: { forget(ids: ReadonlySet<string>): void };
  changeThread(patch: CardThreadPatch): Promise<void>;
  run(action: () => Promise<unknown>): Promise<void>;
}

/** The groups of one note, and what the user can do with them. */
export class TodoGroups {
  /** One look at each item for all groups. */
  private readonly counts = computed(() => {
    const { todoGroups } = this.settings;
    const counts = new Map<string, { open: number; all: number }>();
    for (const { message } of this.note.items.list) {
      const { type, isCompleted, groupId } = message.value;
      if (type !== 'todo') continue;
      const id = CardTodoGroup.resolveId(todoGroups, groupId) ?? ungroupedTodoGroupId;
      const { open, all } = counts.get(id) ?? { open: 0, all: 0 };
      counts.set(id, { open: open + (isCompleted ? 0 : 1), all: all + 1 });
    }
    return counts;
  });

  constructor(readonly note: GroupedNote) {}

  get entries(): readonly TodoGroupEntry[] {
    return TodoGroupEntry.listOf(this.settings);
  }

  /** Without a group of its own, a note's todos are not divided. */
  get isOn(): boolean {
    return this.settings.todoGroups.length > 0;
  }

  nameOf({ group }: TodoGroupEntry): string {
    return group?.name ?? this.settings.ungroupedName ?? texts.value.ungrouped;
  }

  /** Null while the ungrouped todos have no colour of their own. */
  colorIndexOf({ group }: TodoGroupEntry): number | null {
    return group?.colorIndex ?? this.settings.ungroupedColorIndex;
  }

  /** Undefined for an entry without a group, or whose group has no colour. */
  colorOf({ groupId }: Pick<CardMessage, 'groupId'>): string | undefined {
    const { todoGroups, ungroupedColorIndex } = this.settings;
    const id = CardTodoGroup.resolveId(todoGroups, groupId);
    const colorIndex = todoGroups.find((group) => group.id === id)?.colorIndex ?? ungroupedColorIndex;
    return this.isOn && colorIndex !== null ? todoGroupColor(colorIndex) : undefined;
  }

  countTodos({ id }: TodoGroupEntry, which: 'open' | 'all'): number {
    return this.counts.value.get(id)?.[which] ?? 0;
  }

  /** The group after or before another one; round at the ends. */
  neighbourOf(id: string | null, step: 1 | -1): string | null {
    const { entries } = this;
    const from = entries.findIndex((entry) => entry.id === id);
    return entries.at((from < 0 && step < 0 ? -1 : from + step) % entries.length)?.id ?? null;
  }

  /** Makes a group with a name that no other has; gives its id. */
  create(): string {
    const { todoGroups } = this.settings;
    const taken = new Set(todoGroups.map((group) => group.name.trim().toLowerCase()));
    const base = texts.value.todoGroupDefaultName;
    let name = base;
    for (let number = 2; taken.has(name.toLowerCase()); number++) name = `${base} ${number}`;
    const id = crypto.randomUUID();
    const colorIndex = freeTodoGroupColor(
      todoGroups.length,
      this.entries.map((entry) => this.colorIndexOf(entry)),
    );
    this.save({
      todoGroups: [...todoGroups, { id, name, sortIndex: TodoGroupEntry.nextSortIndex(this.settings), colorIndex }],
    });
    return id;
  }

  /** Why a name cannot be taken, or null. */
  findNameError(entry: TodoGroupEntry, name: string): string | null {
    if (!name && entry.group) return texts.value.enterGroupName;
    const others = this.entries.filter((other) => other.id !== entry.id).map((other) => this.nameOf(other));
    const isTaken = others.some((other) => other.toLowerCase() === name.toLowerCase());
    return isTaken ? texts.value.groupNameAlreadyExists : null;
  }

  /** Keeps a name while it is being typed; one that cannot be taken is no name yet. */
  keepName(entry: TodoGroupEntry, name: string): void {
    const { services, thread } = this.note;
    const isRefused = this.findNameError(entry, name.trim()) !== null;
    const text = isRefused ? (entry.group?.name ?? this.settings.ungroupedName ?? '') : name.trim();
    void this.note.run(() =>
      services.cards.keepDraft({ threadId: thread.value.id, place: { groupId: entry.id }, text }),
    );
  }

  /** An emptied name gives the ungrouped todos their usual one back. */
  rename({ group }: TodoGroupEntry, name: string): void {
    if (group) this.change(group.id, { name });
    else this.save({ ungroupedName: name === texts.value.ungrouped ? null : name || null });
  }

  setColor({ group }: TodoGroupEntry, colorIndex: number | null): void {
    if (!group) this.save({ ungroupedColorIndex: colorIndex });
    else if (colorIndex !== null) this.change(group.id, { colorIndex });
  }

  reorder(from: number, to: number): void {
    this.save(TodoGroupEntry.reordered(this.settings, from, to));
  }

  /** Asks whether its todos go, too. Those that others add meanwhile stay. */
  async deleteAfterAsking(entry: TodoGroupEntry): Promise<void> {
    const t = texts.value;
    const messages = this.note.items.list.map(({ message }) => message.peek());
    const todos = messages.filter(({ type, groupId }) => type === 'todo' && groupId?.trim() === entry.id);
    const question = {
      title: t.deleteGroupQuestion,
      message: `${t.deleteGroupWithTodosMessage(this.nameOf(entry), todos.length)}\n${t.cannotBeUndone}`,
      icon: trash,
      choices: [
        { answer: [], label: t.deleteGroupOnly },
        { answer: todos.map(({ id }) => id), label: t.deleteGroupAndTodos, isDestructive: true },
      ],
    };
    const deletedIds = todos.length > 0 ? await askChoice(this.note.services.navigator, question) : [];
    if (deletedIds) await this.delete(entry.id, deletedIds);
  }

  /** Of its todos, the given ones go with it. */
  delete(groupId: string, todoIds: readonly string[] = []): Promise<void> {
    const { services, history, thread } = this.note;
    return this.note.run(async () => {
      await services.cards.deleteTodoGroup(thread.value.id, groupId, todoIds);
      history.forget(new Set(todoIds));
    });
  }

  private get settings(): CardChatSettings {
    return this.note.thread.value.chatSettings;
  }

  private change(id: string, fields: Partial<CardTodoGroup>): void {
    const todoGroups = this.settings.todoGroups.map((group) => (group.id === id ? { ...group, ...fields } : group));
    this.save({ todoGroups });
  }

  private save(chatSettings: Partial<CardChatSettings>): void {
    void this.note.changeThread({ chatSettings });
  }
}
