import { useComputed } from '@preact/signals';
import type { RefObject } from 'preact';
import { TodoGroupSwitcherBar, useGroupSwipe } from '#features/cards/todos';
import { hapticSelectionIfEnabled } from '#ui_kit';
import type { StickyNoteState } from './StickyNoteState';

interface NoteGroupsProps {
  readonly note: StickyNoteState;
  /** Swiping over it goes from group to group. */
  readonly page: RefObject<HTMLElement | null>;
}

/** The groups of a note, one of which may be chosen. Those with marked items stand out. */
export function NoteGroups({ note, page }: NoteGroupsProps) {
  const { groups, view, search, items } = note;
  const select = (id: string | null) => {
    note.finishEditing();
    view.selectGroup(id);
  };
  useGroupSwipe(page, (step) => {
    if (!groups.isOn) return;
    hapticSelectionIfEnabled();
    select(groups.neighbourOf(view.selectedGroupId.value, step));
  });
  const highlightedIds = useComputed(() => {
    const marked = items.list.filter(({ id }) => search.markedIds.value.has(id));
    return new Set(marked.map(({ message }) => view.groupIdOf(message.value)));
  });
  return (
    <TodoGroupSwitcherBar
      groups={groups}
      selectedId={view.selectedGroupId.value}
      highlightedIds={highlightedIds.value}
      onSelect={select}
    />
  );
}
