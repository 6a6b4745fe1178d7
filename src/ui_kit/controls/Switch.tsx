import './Switch.css';
import { hapticTapIfEnabled } from '../touch/haptics';

interface SwitchProps {
  readonly label: string;
  readonly isOn: boolean;
  readonly isDisabled?: boolean;
  readonly onChange: (isOn: boolean) => void;
}

export function Switch({ label, isOn, isDisabled = false, onChange }: SwitchProps) {
  return (
    <input
      type="checkbox"
      // biome-ignore lint/a11y/useAriaPropsForRole: A checkbox tells its state by itself.
      role="switch"
      class="switch"
      aria-label={label}
      checked={isOn}
      disabled={isDisabled}
      onChange={(event) => {
        const isChecked = event.currentTarget.checked;
        event.currentTarget.checked = isOn; // It shows what it was told, also when nothing comes of the tap.
        hapticTapIfEnabled();
        onChange(isChecked);
      }}
    />
  );
}
