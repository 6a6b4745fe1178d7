import './PriorityLabelFields.css';
import { useSignal } from '@preact/signals';
import { type CardMessagePriority, prioritiesFromHighest } from '#features/cards/core';
import { priorityColor } from '#features/cards/todos';
import { texts } from '#l10n';
import { GroupedCard, pressedKey } from '#ui_kit';
import type { NoteSettingsStore } from '../state/NoteSettingsStore';

interface PriorityLabelFieldsProps {
  readonly settings: NoteSettingsStore;
  readonly cardId: string;
}

/** The words for the priorities. An emptied one gets its usual word back. */
export function PriorityLabelFields(props: PriorityLabelFieldsProps) {
  const t = texts.value;
  const names = { high: t.highPriority, medium: t.mediumPriority, low: t.lowPriority, none: t.noPriority };
  const hints = {
    high: t.priorityHintUrgent,
    medium: t.priorityHintPlanned,
    low: t.priorityHintLater,
    none: t.priorityHintUnsorted,
  };
  return (
    <GroupedCard>
      {prioritiesFromHighest.map((priority) => (
        <PriorityLabelField
          key={priority}
          {...props}
          priority={priority}
          name={names[priority]}
          hint={hints[priority]}
        />
      ))}
    </GroupedCard>
  );
}

interface PriorityLabelFieldProps extends PriorityLabelFieldsProps {
  readonly priority: CardMessagePriority;
  readonly name: string;
  readonly hint: string;
}

function PriorityLabelField({ settings, cardId, priority, name, hint }: PriorityLabelFieldProps) {
  /** What stands in the field while it is edited; it may be blank for a moment. */
  const typed = useSignal<string | null>(null);
  const labels = settings.todoPriorityLabels(cardId);
  const save = (label: string) => settings.saveTodoPriorityLabels(cardId, { ...labels, [priority]: label });
  return (
    <label class="priority-label-row">
      <span class="priority-label-dot" style={{ background: priorityColor(priority) }} />
      <span class="priority-label-name">{name}</span>
      <input
        class="priority-label-field"
        dir="auto"
        enterkeyhint={priority === 'none' ? 'done' : 'next'}
        placeholder={hint}
        value={typed.value ?? labels[priority]}
        onFocus={(event) => event.currentTarget.select()}
        onInput={({ currentTarget: { value } }) => {
          typed.value = value;
          if (value.trim()) save(value);
        }}
        onBlur={() => {
          if (typed.value?.trim() === '') save('');
          typed.value = null;
        }}
        onKeyDown={(event) => {
          if (pressedKey(event) !== 'Enter') return;
          const field = event.currentTarget;
          const next = field.parentElement?.nextElementSibling?.querySelector('input');
          if (next) next.focus();
          else field.blur();
        }}
      />
    </label>
  );
}
