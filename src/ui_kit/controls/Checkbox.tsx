import './Checkbox.css';
import { hapticTapIfEnabled } from '../touch/haptics';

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
        const isChecked = event.currentTarget.checked;
        event.currentTarget.checked = checked; // It shows what it was told, also when nothing comes of the tap.
        hapticTapIfEnabled();
        onChange(isChecked);
      }}
    />
  );
}
