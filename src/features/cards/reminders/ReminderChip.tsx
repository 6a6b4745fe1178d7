import './ReminderChip.css';
import alarm from 'icon:ic:outline-alarm';
import repeat from 'icon:ic:round-repeat';
import { allTexts } from '#l10n/later';
import { Icon, Pressable } from '#ui_kit';
import type { ShownReminder } from './shownReminder';

interface ReminderChipProps {
  readonly reminder: ShownReminder;
  /** A button with the same icon leads there too; who listens to the screen hears only of that one. */
  readonly isBesideButton?: boolean;
  readonly onPress: () => void;
}

/** Tells when a reminder comes, and leads to it. One that has passed is dim. */
export function ReminderChip({ reminder, isBesideButton = false, onPress }: ReminderChipProps) {
  const { when, isPending, isRepeating } = reminder;
  const { reminderWithTime, reminderCompletedTapToSetAgain } = allTexts.value;
  return (
    <Pressable
      class="reminder-chip"
      data-pending={isPending}
      aria-label={reminderWithTime(when)}
      title={isPending ? undefined : reminderCompletedTapToSetAgain}
      {...(isBesideButton && { 'aria-hidden': true, tabIndex: -1 })}
      onPress={onPress}
    >
      {!isBesideButton && <Icon icon={alarm} size={14} />}
      <bdi>{when}</bdi>
      {isRepeating && <Icon icon={repeat} size={13} />}
    </Pressable>
  );
}
