import './IconLabelChip.css';
import { Icon, type IconShape } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

interface IconLabelChipProps {
  readonly icon?: IconShape;
  readonly label: string;
  readonly isEnabled?: boolean;
  /** For a chip that is on or off. */
  readonly isSelected?: boolean;
  readonly onPress: () => void;
}

export function IconLabelChip({ icon, label, isEnabled = true, isSelected, onPress }: IconLabelChipProps) {
  return (
    <Pressable class="icon-label-chip" aria-pressed={isSelected} disabled={!isEnabled} onPress={onPress}>
      {icon && <Icon icon={icon} size={15} />}
      <span>{label}</span>
    </Pressable>
  );
}
