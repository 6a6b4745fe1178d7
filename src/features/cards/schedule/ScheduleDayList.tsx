import './ScheduleDayList.css';
import nothingDone from 'icon:ic:round-checklist';
import triggered from 'icon:ic:round-notifications-off';
import free from 'icon:ic:round-wb-sunny';
import { useComputed } from '@preact/signals';
import { useRef } from 'preact/hooks';
import { formatDayAndWeekday } from '#l10n';
import { allTexts } from '#l10n/later';
import { minuteMillis, type Time } from '#platform';
import { EmptyState, Pressable } from '#ui_kit';
import { useKeptFocus } from '#ui_kit/lists';
import { OverdueTodosBanner } from './overdue/OverdueTodosBanner';
import { ReminderSilenceBanner } from './rows/ReminderSilenceBanner';
import { ScheduleAllDayEntry } from './rows/ScheduleAllDayEntry';
import { ScheduleEntryRow } from './rows/ScheduleEntryRow';
import { useGrowingCount } from './rows/useGrowingCount';
import type { ScheduleEntry } from './state/ScheduleEntry';
import type { ScheduleState, ScheduleTab } from './state/ScheduleState';
import { listCompleted, listReminders } from './state/scheduleLists';

interface ScheduleDayListProps {
  readonly state: ScheduleState;
  readonly day: Time;
  readonly tab: ScheduleTab;
}

/** What one day asks for, or what was done on it. */
export function ScheduleDayList({ state, day, tab }: ScheduleDayListProps) {
  const t = allTexts.value;
  const { settings } = state;
  const isToday = day.micros === state.today.value.micros;
  const entries = state.entriesOn(day);
  const isReminders = tab === 'reminders';
  const now = state.days.now.value.micros / 1000;
  const reminders = listReminders(entries, now, isToday && settings.hidesTriggered);
  const allDay = isReminders ? reminders.allDay : [];
  const timed = isReminders ? reminders.timed : listCompleted(entries);

  const list = useRef<HTMLElement>(null);
  useKeptFocus(list);

  const isShown = useComputed(() => state.selectedDay.value.micros === day.micros && state.tab.value === tab);
  const count = useGrowingCount(timed.length, isShown.value);
  const isTriggered = isReminders && reminders.isHidingTriggered;
  const hasTriggered = isTriggered || timed.some(({ at }) => at < now);
  return (
    <section ref={list} class="schedule-day" aria-label={isReminders ? t.reminderTabTitle : t.completed}>
      {isReminders && <ReminderSilenceBanner services={state.services} />}
      {isReminders && <OverdueTodosBanner state={state} />}
      <header class="schedule-day-header">
        <h2 class="schedule-day-title">{isToday ? t.dateToday : formatDayAndWeekday(day)}</h2>
        {isReminders && isToday && hasTriggered && (
          <Pressable class="schedule-day-hide" onPress={() => settings.saveHidesTriggered(!settings.hidesTriggered)}>
            {settings.hidesTriggered ? t.scheduleShowDone : t.scheduleHideDone}
          </Pressable>
        )}
      </header>
      {allDay.length > 0 && (
        <ul class="schedule-all-day">
          {allDay.map((entry) => (
            <ScheduleAllDayEntry key={keyOf(entry)} state={state} entry={entry} />
          ))}
        </ul>
      )}
      {timed.length > 0 && (
        <ol class="schedule-entries" data-look={settings.viewMode}>
          {timed.slice(0, count).map((entry, index) => (
            <ScheduleEntryRow
              key={keyOf(entry)}
              state={state}
              entry={entry}
              isSameTime={settings.viewMode === 'timeline' && isSameMinute(timed[index - 1], entry)}
              isPast={entry.kind !== 'completedTodo' && entry.at < now}
            />
          ))}
        </ol>
      )}
      {allDay.length + timed.length === 0 &&
        (isReminders ? (
          <EmptyState
            icon={isTriggered ? triggered : free}
            title={isTriggered ? t.scheduleAllRemindersTriggered : t.scheduleNoRemindersForDay}
            {...(isTriggered && { message: t.scheduleUseToggleToShow })}
          />
        ) : (
          <EmptyState icon={nothingDone} title={t.scheduleNoCompletedItemsForDay} />
        ))}
    </section>
  );
}

function keyOf({ kind, at, reminder }: ScheduleEntry): string {
  return `${kind} ${at} ${reminder.cardId} ${reminder.item?.id}`;
}

/** Things of one kind at the same minute share its time. */
function isSameMinute(before: ScheduleEntry | undefined, entry: ScheduleEntry): boolean {
  return before?.kind === entry.kind && Math.floor(before.at / minuteMillis) === Math.floor(entry.at / minuteMillis);
}
