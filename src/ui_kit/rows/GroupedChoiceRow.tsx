import './GroupedChoiceRow.css';
import { Icon, type IconShape } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

export interface Choice<Value> {
  readonly value: Value;
  readonly label: string;
  readonly icon?: IconShape;
}

interface GroupedChoiceRowProps<Value> {
  /** What is chosen here. */
  readonly label: string;
  readonly choices: readonly Choice<Value>[];
  readonly selected: Value;
  readonly onSelect: (value: Value) => void;
}

/** A few choices side by side, one of them selected. */
export function GroupedChoiceRow<Value>({ label, choices, selected, onSelect }: GroupedChoiceRowProps<Value>) {
  return (
    <div class="grouped-choice-row" role="radiogroup" aria-label={label} data-stacked={choices.length > 2}>
      {choices.map((choice) => (
        <Pressable
          key={choice.label}
          role="radio"
          aria-checked={choice.value === selected}
          class="grouped-choice-chip"
          onPress={() => onSelect(choice.value)}
        >
          {choice.icon && <Icon icon={choice.icon} size={16} />}
          <span class="grouped-choice-label">{choice.label}</span>
        </Pressable>
      ))}
    </div>
  );
}
