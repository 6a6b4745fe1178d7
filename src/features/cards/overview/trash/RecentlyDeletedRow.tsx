import './RecentlyDeletedRow.css';
import note from 'icon:ic:outline-sticky-note-2';
import chevron from 'icon:ic:round-chevron-right';
import { formatDate, texts } from '#l10n';
import { dayMillis, type Time } from '#platform';
import { Icon, Pressable } from '#ui_kit';

interface RecentlyDeletedRowProps {
  readonly name: string;
  readonly deletedAt: Time | null;
  readonly now: Time;
  readonly onPress: () => void;
}

const dayMicros = 1000 * dayMillis;

export function RecentlyDeletedRow({ name, deletedAt, now, onPress }: RecentlyDeletedRowProps) {
  const t = texts.value;
  return (
    <Pressable feedback="fill" class="deleted-row" onPress={onPress}>
      <Icon icon={note} size={22} />
      <span class="deleted-row-texts">
        <span dir="auto" class="deleted-row-title">
          {name}
        </span>
        {deletedAt && (
          <span class="deleted-row-time">
            {t.trashItemRetention(daysLeft(deletedAt, now), formatDate(deletedAt, 'MMMd'))}
          </span>
        )}
      </span>
      <Icon icon={chevron} size={18} isMirrored />
    </Pressable>
  );
}

/** The trash counts whole days of 24 hours, not calendar days. */
function daysLeft(deletedAt: Time, now: Time): number {
  const days = Math.floor((now.micros - deletedAt.micros) / dayMicros);
  return Math.min(30, Math.max(0, 30 - days));
}
