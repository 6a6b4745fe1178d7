import alarmOff from 'icon:ic:round-alarm-off';
import { CardReminder } from '#features/cards/core';
import { showReminderOutcome } from '#features/cards/reminders';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import { Time } from '#platform';
import { askChoice, confirmDestructiveAction } from '#ui_kit';
import { loadReminderTarget } from './loadReminderTarget';
import { ScheduleEntry } from './ScheduleEntry';
import type { ScheduleServices } from './ScheduleState';

/** Takes a reminder away after a question; of one that repeats, only what is still to come if the user wants that. */
export async function removeReminder(services: ScheduleServices, entry: ScheduleEntry): Promise<void> {
  const { reminders, cards } = services;
  const isRepeating = ScheduleEntry.isRepeating(entry);
  const scope = isRepeating ? await askScope(services) : (await isSure(services, entry)) && 'one';
  const target = scope && (await loadReminderTarget(cards, entry.reminder));
  if (!target || !CardReminder.equals(entry.reminder, target.item ?? target.card)) return; // Others have set it anew.
  const at = Time.fromDate(new Date(entry.at));
  const result =
    scope === 'all'
      ? await reminders.clearReminder(target)
      : scope === 'thisAndFuture'
        ? await reminders.endRecurringReminderAt(target, at)
        : await reminders.removeOccurrence(target, at);
  const { reminderToCalendar: toCalendar } = entry.reminder;
  showReminderOutcome(services, result, { time: null, toCalendar, cleared: allTexts.value.reminderCleared });
}

function askScope({ navigator }: ScheduleServices): Promise<'all' | 'thisAndFuture' | undefined> {
  const t = allTexts.value;
  return askChoice(navigator, {
    icon: alarmOff,
    title: t.reminderClearRecurringTitle,
    choices: [
      { answer: 'all', label: t.reminderClearAllInstances, isDestructive: true },
      { answer: 'thisAndFuture', label: t.reminderClearThisAndFuture, isDestructive: true },
    ],
  });
}

function isSure({ navigator }: ScheduleServices, entry: ScheduleEntry): Promise<boolean> {
  const t = allTexts.value;
  const title = ScheduleEntry.title(entry);
  const time = ScheduleEntry.isAllDay(entry) ? t.allDayEvent : formatDate(Time.fromDate(new Date(entry.at)), 'Hm');
  const { reminderToAlarm, reminderToCalendar } = entry.reminder;
  const targets = [reminderToAlarm && t.reminderAlertApp, reminderToCalendar && t.reminderAlertCalendar];
  return confirmDestructiveAction(navigator, {
    icon: alarmOff,
    title: t.reminderClear,
    message: t.reminderClearConfirmWithRepeat(title, time, targets.filter(Boolean).join(' + ')),
    confirmLabel: t.clear,
  });
}
