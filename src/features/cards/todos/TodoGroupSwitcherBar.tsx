import './TodoGroupSwitcherBar.css';
import { useComputed } from '@preact/signals';
import { texts } from '#l10n';
import { Pressable, useChosenInView } from '#ui_kit';
import type { TodoGroupEntry } from './TodoGroupEntry';
import type { TodoGroups } from './TodoGroups';
import { todoGroupColor } from './todoGroupColors';

interface TodoGroupSwitcherBarProps {
  readonly groups: TodoGroups;
  readonly selectedId: string | null;
  /** Groups that hold what is searched for. */
  readonly highlightedIds: ReadonlySet<string | null>;
  /** Null shows all todos again. */
  readonly onSelect: (id: string | null) => void;
}

/** One chip for each group under the note's title; the chosen one narrows the note down to its todos. */
export function TodoGroupSwitcherBar({ groups, selectedId, highlightedIds, onSelect }: TodoGroupSwitcherBarProps) {
  const bar = useChosenInView(selectedId);
  if (!groups.isOn) return null;
  return (
    <div ref={bar} class="todo-group-bar" role="toolbar" aria-label={texts.value.groups}>
      {groups.entries.map((entry) => (
        <TodoGroupChip
          key={entry.id}
          entry={entry}
          groups={groups}
          isSelected={entry.id === selectedId}
          isHighlighted={highlightedIds.has(entry.id)}
          onPress={() => onSelect(entry.id === selectedId ? null : entry.id)}
        />
      ))}
    </div>
  );
}

interface TodoGroupChipProps {
  readonly entry: TodoGroupEntry;
  readonly groups: TodoGroups;
  readonly isSelected: boolean;
  readonly isHighlighted: boolean;
  readonly onPress: () => void;
}

function TodoGroupChip({ entry, groups, isSelected, isHighlighted, onPress }: TodoGroupChipProps) {
  const count = useComputed(() => groups.countTodos(entry, 'open')).value; // Most keystrokes change no count.
  return (
    <Pressable
      class="todo-group-chip"
      data-entry-group={entry.id}
      aria-pressed={isSelected}
      data-highlighted={isHighlighted && !isSelected}
      onPress={onPress}
    >
      <span class="todo-group-dot" style={{ background: todoGroupColor(groups.colorIndexOf(entry)) }} />
      <span class="todo-group-chip-name" dir="auto">
        {groups.nameOf(entry)}
      </span>
      {count > 0 && <span class="todo-group-count">{count}</span>}
    </Pressable>
  );
}
