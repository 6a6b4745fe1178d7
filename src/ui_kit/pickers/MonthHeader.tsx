import './MonthHeader.css';
import expand from 'icon:ic:round-expand-more';
import { formatDate } from '#l10n';
import type { Time } from '#platform';
import { Icon } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

interface MonthHeaderProps {
  readonly month: Time;
  /** Lets the user go to another month. */
  readonly onPress?: () => void;
}

export function MonthHeader({ month, onPress }: MonthHeaderProps) {
  const name = formatDate(month, 'yMMMM');
  if (!onPress) return <h2 class="month-header">{name}</h2>;
  return (
    <Pressable class="month-header" onPress={onPress}>
      {name}
      <Icon icon={expand} size={18} />
    </Pressable>
  );
}
