import { type CardChatSettings, type CardTodoGroup, ungroupedTodoGroupId } from '#features/cards/core';

/** One place in the list of a note's groups; the ungrouped todos have one, too. */
export interface TodoGroupEntry {
  readonly id: string;
  /** Null for the ungrouped todos. */
  readonly group: CardTodoGroup | null;
  readonly sortIndex: number;
}

const step = 1000;

export const TodoGroupEntry = {
  /** In the user's order. The ungrouped todos come last until they are moved. */
  listOf({ todoGroups, ungroupedSortIndex }: CardChatSettings): readonly TodoGroupEntry[] {
    const groups = todoGroups.map((group) => ({ id: group.id, group, sortIndex: group.sortIndex }));
    const last = groups.length > 0 ? Math.max(...groups.map((entry) => entry.sortIndex)) : 0;
    const ungrouped = { id: ungroupedTodoGroupId, group: null, sortIndex: ungroupedSortIndex ?? last + step };
    return [...groups, ungrouped].toSorted((a, b) => a.sortIndex - b.sortIndex);
  },

  /** A new group comes after everything else. */
  nextSortIndex(settings: CardChatSettings): number {
    if (settings.todoGroups.length === 0 && settings.ungroupedSortIndex === null) return step;
    return Math.max(0, ...TodoGroupEntry.listOf(settings).map((entry) => entry.sortIndex)) + step;
  },

  /** What is stored after the entry at `from` was put at place `to` among the others. */
  reordered(settings: CardChatSettings, from: number, to: number): Partial<CardChatSettings> {
    const entries = [...TodoGroupEntry.listOf(settings)];
    entries.splice(to, 0, ...entries.splice(from, 1));
    const sortIndexOf = (id: string) => (entries.findIndex((entry) => entry.id === id) + 1) * step;
    const groups = settings.todoGroups.map((group) => ({ ...group, sortIndex: sortIndexOf(group.id) }));
    return {
      todoGroups: groups.toSorted((a, b) => a.sortIndex - b.sortIndex),
      ungroupedSortIndex: sortIndexOf(ungroupedTodoGroupId),
    };
  },
};
