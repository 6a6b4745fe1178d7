import './ChoiceList.css';
import check from 'icon:f7:checkmark';
import { Icon } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';
import { GroupedCard } from './GroupedCard';

interface ChoiceListProps<Value> {
  /** What is chosen here. */
  readonly label: string;
  readonly choices: readonly {
    readonly value: Value;
    readonly label: string;
    /** Of the label, where it is not the shown language. */
    readonly lang?: string | undefined;
  }[];
  readonly selected: Value | null;
  readonly onSelect: (value: Value) => void;
}

/** Any number of choices below each other, one of them selected. */
export function ChoiceList<Value extends string>({ label, choices, selected, onSelect }: ChoiceListProps<Value>) {
  return (
    <div role="radiogroup" aria-label={label}>
      <GroupedCard>
        {choices.map((choice) => {
          const isSelected = choice.value === selected;
          return (
            <Pressable
              key={choice.value}
              role="radio"
              aria-checked={isSelected}
              class="choice-list-row"
              feedback="fill"
              onPress={() => onSelect(choice.value)}
            >
              <span lang={choice.lang}>{choice.label}</span>
              {isSelected && <Icon icon={check} size={18} />}
            </Pressable>
          );
        })}
      </GroupedCard>
    </div>
  );
}
