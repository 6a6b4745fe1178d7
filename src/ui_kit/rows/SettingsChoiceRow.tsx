import './SettingsChoiceRow.css';
import { useSignal } from '@preact/signals';
import type { IconShape } from '../marks/Icon';
import { type Choice, GroupedChoiceRow } from './GroupedChoiceRow';
import { GroupedExpandableNote } from './GroupedExpandableNote';
import { GroupedInfoButton } from './GroupedInfoButton';
import { SettingsRowHead } from './SettingsRowHead';

interface SettingsChoiceRowProps<Value> {
  readonly icon?: IconShape;
  readonly title: string;
  /** Unfolds under the title when the user asks for it. */
  readonly explanation: string;
  readonly choices: readonly Choice<Value>[];
  readonly selected: Value;
  readonly onSelect: (value: Value) => void;
}

/** A row of a `GroupedCard` with a few choices side by side. */
export function SettingsChoiceRow<Value>(props: SettingsChoiceRowProps<Value>) {
  const { icon, title, explanation, choices, selected, onSelect } = props;
  const isExplained = useSignal(false);
  return (
    <div class="settings-choice-row">
      <div class="settings-row">
        <SettingsRowHead icon={icon} title={title} />
        <GroupedInfoButton
          subject={title}
          isActive={isExplained.value}
          onPress={() => {
            isExplained.value = !isExplained.value;
          }}
        />
      </div>
      <GroupedExpandableNote text={explanation} isExpanded={isExplained.value} />
      <GroupedChoiceRow label={title} choices={choices} selected={selected} onSelect={onSelect} />
    </div>
  );
}
