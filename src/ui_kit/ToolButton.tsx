import './ToolButton.css';
import { Icon, type IconShape } from './Icon';
import { Pressable } from './Pressable';

interface ToolButtonProps {
  readonly icon: IconShape;
  readonly label: string;
  readonly isDestructive?: boolean;
  readonly isDisabled?: boolean;
  readonly onPress: () => void;
}

/** An icon above its name, for grids and bars of things to do. */
export function ToolButton({ icon, label, isDestructive = false, isDisabled = false, onPress }: ToolButtonProps) {
  return (
    <Pressable class="tool-button" data-destructive={isDestructive} disabled={isDisabled} onPress={onPress}>
      <span class="tool-button-icon">
        <Icon icon={icon} size={22} />
      </span>
      <span class="tool-button-label">{label}</span>
    </Pressable>
  );
}
