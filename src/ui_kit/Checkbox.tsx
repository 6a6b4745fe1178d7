import './Checkbox.css';
import { hapticTapIfEnabled } from './haptics';

interface CheckboxProps {
  readonly label: string;
  readonly checked: boolean;
  readonly isDisabled?: boolean;
  readonly onChange: (isChecked: boolean) => void;
}

/** A round tick, as todos have it. */
export function Checkbox({ label, checked, isDisabled = false, onChange }: CheckboxProps) {
  return (
    <input
      type="checkbox"
      class="checkbox"
      aria-label={label}
      checked={checked}
      disabled={isDisabled}
      onChange={(event) => {
        hapticTapIfEnabled();
        onChange(event.currentTarget.checked);
      }}
    />
  );
}
