import './GroupedInfoButton.css';
import info from 'icon:ic:outline-info';
import { texts } from '#l10n';
import { Icon } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

interface GroupedInfoButtonProps {
  /** What is explained. */
  readonly subject: string;
  readonly isActive: boolean;
  readonly onPress: () => void;
}

export function GroupedInfoButton({ subject, isActive, onPress }: GroupedInfoButtonProps) {
  return (
    <Pressable
      class="grouped-info-button"
      aria-expanded={isActive}
      aria-label={`${texts.value.showDetails}: ${subject}`}
      onPress={onPress}
    >
      <Icon icon={info} size={18} />
    </Pressable>
  );
}
