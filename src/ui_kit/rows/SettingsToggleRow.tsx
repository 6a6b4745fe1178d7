import { useSignal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { Switch } from '../controls/Switch';
import type { IconShape } from '../marks/Icon';
import { GroupedExpandableNote } from './GroupedExpandableNote';
import { GroupedInfoButton } from './GroupedInfoButton';
import { SettingsRowHead } from './SettingsRowHead';

interface SettingsToggleRowProps {
  readonly icon?: IconShape;
  readonly title: string;
  readonly subtitle?: string | undefined;
  /** Unfolds under the row when the user asks for it. */
  readonly explanation?: string;
  readonly trailing?: ComponentChild;
  readonly isOn: boolean;
  readonly isEnabled?: boolean;
  readonly onChange: (isOn: boolean) => void;
}

/** A row of a `GroupedCard` with a switch; a tap anywhere on it turns the switch. */
export function SettingsToggleRow(props: SettingsToggleRowProps) {
  const { icon, title, subtitle, explanation, trailing, isOn, isEnabled = true, onChange } = props;
  const isExplained = useSignal(false);
  return (
    <div>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: The switch is the control. */}
      <label class="settings-row pressable pressable-fill">
        <SettingsRowHead icon={icon} title={title} subtitle={subtitle} />
        {explanation && (
          <GroupedInfoButton
            subject={title}
            isActive={isExplained.value}
            onPress={() => {
              isExplained.value = !isExplained.value;
            }}
          />
        )}
        {trailing}
        <Switch label={title} isOn={isOn} isDisabled={!isEnabled} onChange={onChange} />
      </label>
      {explanation && <GroupedExpandableNote text={explanation} isExpanded={isExplained.value} />}
    </div>
  );
}
