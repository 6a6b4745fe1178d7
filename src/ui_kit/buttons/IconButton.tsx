import './IconButton.css';
import { Icon, type IconShape } from '../marks/Icon';
import { Pressable, type PressableProps } from '../touch/Pressable';

interface IconButtonProps extends Omit<PressableProps, 'icon' | 'label' | 'size'> {
  readonly icon: IconShape;
  /** What a screen reader says and a mouse shows. */
  readonly label: string;
  readonly iconSize?: number;
  readonly isMirrored?: boolean;
  readonly look?: 'plain' | 'tinted' | 'filled';
}

/** An icon alone; its touch area is at least 44 px, however small the icon is. */
export function IconButton(props: IconButtonProps) {
  const { icon, label, iconSize = 22, isMirrored = false, look = 'plain', class: name = '', ...rest } = props;
  return (
    <Pressable {...rest} class={`icon-button icon-button-${look} ${name}`} aria-label={label} title={label}>
      <Icon key={icon.path} icon={icon} size={iconSize} isMirrored={isMirrored} />
    </Pressable>
  );
}
