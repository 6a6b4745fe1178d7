import './CircularAddButton.css';
import add from 'icon:ic:round-add';
import { Icon } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

interface CircularAddButtonProps {
  readonly label: string;
  /** In pixels. */
  readonly diameter: number;
  readonly onPress: () => void;
}

export function CircularAddButton({ label, diameter, onPress }: CircularAddButtonProps) {
  const iconSize = Math.min(Math.max(diameter * 0.46, 22), 34);
  return (
    <Pressable
      class="circular-add-button glass"
      feedback="none"
      aria-label={label}
      data-writes
      style={{ '--diameter': `${diameter}px` }}
      onPress={onPress}
    >
      <Icon icon={add} size={iconSize} />
    </Pressable>
  );
}
