import './ScheduleBanner.css';
import chevron from 'icon:ic:round-chevron-right';
import { Icon, type IconShape, Pressable } from '#ui_kit';

interface ScheduleBannerProps {
  readonly icon: IconShape;
  readonly title: string;
  readonly message: string;
  /** How much there is; the message tells it in words. */
  readonly count?: number;
  readonly onPress: () => void;
}

/** What needs attention, above the reminders of a day. */
export function ScheduleBanner({ icon, title, message, count, onPress }: ScheduleBannerProps) {
  return (
    <Pressable feedback="fill" class="schedule-banner" onPress={onPress}>
      <span class="schedule-banner-icon">
        <Icon icon={icon} size={18} />
      </span>
      <span class="schedule-banner-texts">
        <span class="schedule-banner-title">{title}</span>
        <span class="schedule-banner-message">{message}</span>
      </span>
      {count !== undefined && (
        <span class="schedule-banner-count" aria-hidden="true">
          {count}
        </span>
      )}
      <Icon icon={chevron} size={22} isMirrored />
    </Pressable>
  );
}
