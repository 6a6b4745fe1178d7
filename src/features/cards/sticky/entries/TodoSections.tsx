import { type CardMessagePriority, prioritiesFromHighest } from '#features/cards/core';
import { EntrySectionHeader, priorityColor } from '#features/cards/todos';
import { texts } from '#l10n';
import type { StickyNoteState } from '../state/StickyNoteState';
import { EntryList } from './EntryList';
import { OpenEntry } from './OpenEntry';

/** The open todos, under a header for each priority in use. */
export function TodoSections({ note }: { readonly note: StickyNoteState }) {
  return (
    <div data-entry-area="todo">
      {prioritiesFromHighest.map((priority) => (
        <TodoSection key={priority} note={note} priority={priority} />
      ))}
    </div>
  );
}

interface TodoSectionProps {
  readonly note: StickyNoteState;
  readonly priority: CardMessagePriority;
}

function TodoSection({ note, priority }: TodoSectionProps) {
  const { view, entries, isReadOnly, services, thread } = note;
  const todos = view.todosOf(priority).value;
  if (todos.length === 0) return null;
  const hasHeader = view.hasPriorities.value;
  const isCollapsed = hasHeader && view.collapsedPriorities.has(priority);
  const label = services.noteSettings.todoPriorityLabels(thread.value.id)[priority];
  const add = () => {
    if (isCollapsed) view.togglePriority(priority);
    entries.add('todo', { priority });
  };
  return (
    <>
      {hasHeader && (
        <EntrySectionHeader
          label={label}
          color={priorityColor(priority)}
          count={todos.length}
          isCollapsed={isCollapsed}
          dropName={priority}
          onToggle={() => view.togglePriority(priority)}
          onAdd={isReadOnly ? undefined : add}
        />
      )}
      {!isCollapsed && (
        <EntryList label={hasHeader ? label : texts.value.todos} items={todos} note={note} Row={OpenEntry} />
      )}
    </>
  );
}
