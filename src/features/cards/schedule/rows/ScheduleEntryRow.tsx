import './ScheduleEntryRow.css';
import alarm from 'icon:ic:outline-alarm';
import calendar from 'icon:ic:outline-calendar-month';
import check from 'icon:ic:round-check';
import { QuotedThumbnail } from '#features/cards/attachments';
import { priorityColor } from '#features/cards/todos';
import { formatDate, texts } from '#l10n';
import { Time } from '#platform';
import { Icon, Pressable } from '#ui_kit';
import { ScheduleEntry } from '../state/ScheduleEntry';
import type { ScheduleState } from '../state/ScheduleState';
import { ClearReminderButton } from './ClearReminderButton';
import { RepeatMark } from './RepeatMark';

interface ScheduleEntryRowProps {
  readonly state: ScheduleState;
  readonly entry: ScheduleEntry;
  /** The row above tells the time of both. */
  readonly isSameTime: boolean;
  readonly isPast: boolean;
}

/** One thing of a day, at its time; a tap opens it. */
export function ScheduleEntryRow({ state, entry, isSameTime, isPast }: ScheduleEntryRowProps) {
  const { reminder, kind, at } = entry;
  const { cardId, item, reminderToAlarm, reminderToCalendar } = reminder;
  const isCompleted = kind === 'completedTodo';
  const time = formatDate(Time.fromDate(new Date(at)), 'Hm');
  const title = ScheduleEntry.title(entry);
  const card = item ? reminder.cardTitle.trim() : '';
  return (
    <li class="schedule-entry" data-kind={kind} data-past={isPast || undefined}>
      <span class="schedule-entry-time">
        {isCompleted && (
          <span class="schedule-entry-done">
            <Icon icon={check} size={13} />
          </span>
        )}
        <span class={isSameTime ? 'visually-hidden' : ''}>{time}</span>
        {!isCompleted && (reminderToAlarm || reminderToCalendar) && (
          <span class="schedule-entry-targets">
            {reminderToAlarm && <Icon icon={alarm} size={12} />}
            {reminderToCalendar && <Icon icon={calendar} size={12} />}
            {ScheduleEntry.isRepeating(entry) && <RepeatMark />}
          </span>
        )}
      </span>
      <span class="schedule-entry-dot">
        <span>{isCompleted && <Icon icon={check} size={12} />}</span>
      </span>
      <Pressable
        feedback="fill"
        class="schedule-entry-texts"
        onPress={() => void state.services.openItem(cardId, item?.id ?? null)}
      >
        <EntryPicture state={state} entry={entry} />
        <span dir="auto" class="schedule-entry-title">
          <span>
            <EntryChip state={state} entry={entry} />
            {title}
          </span>
        </span>
        {card && card !== title && <bdi class="schedule-entry-card">{card}</bdi>}
      </Pressable>
      {!isCompleted && !isPast && <ClearReminderButton state={state} entry={entry} />}
    </li>
  );
}

/** A photo has no words of its own. */
function EntryPicture({ state, entry }: Pick<ScheduleEntryRowProps, 'state' | 'entry'>) {
  const { cardId, item } = entry.reminder;
  if (item?.type !== 'media') return null;
  const { cards, files } = state.services;
  const picture = { threadId: cardId, messageId: item.id, contentTypeSnapshot: 'image' } as const;
  return <QuotedThumbnail reference={picture} cards={cards} files={files} size={40} />;
}

/** How much a todo presses, or that it is about a whole note. */
function EntryChip({ state, entry }: Pick<ScheduleEntryRowProps, 'state' | 'entry'>) {
  const { cardId, item } = entry.reminder;
  if (item && item.priority === 'none') return null;
  const tint = item ? priorityColor(item.priority) : 'var(--color-primary)';
  const labels = state.services.noteSettings.todoPriorityLabels(cardId);
  return (
    <span class="schedule-entry-chip" style={{ '--tint': tint }}>
      {item ? labels[item.priority] : texts.value.noteReminder}
    </span>
  );
}
