import { isOccurrenceOf, type ReminderTarget } from '#features/cards/reminders/store';
import { texts } from '#l10n';
import { Time } from '#platform';
import type { OpenPage } from '#ui_kit';
import type { ReminderServices } from '../service/ReminderServices';
import { ReminderSheetResult } from '../service/ReminderSheetResult';
import { ReminderDateTimeSheet } from './ReminderDateTimeSheet';
import { ReminderDateTimeSheetState } from './ReminderDateTimeSheetState';
import { loadReminderAlertDefaults } from './reminderAlertDefaults';

/**
 * Asks when to remind of something; a sheet without an answer was dismissed. It begins with `suggestedTime` in place of
 * the time that is set.
 */
export function openReminderSheet(
  services: ReminderServices,
  target: ReminderTarget,
  suggestedTime?: Time,
): Promise<ReminderSheetResult | undefined> {
  const { navigator, reminders, preferences, clock } = services;
  const stored = target.item ?? target.card;
  const defaults = loadReminderAlertDefaults(preferences);
  const toCalendar = defaults.toCalendar && reminders.hasCalendar;
  const fresh = ReminderSheetResult.toReminder({ ...defaults, toCalendar, reminderAt: null, schedule: null });
  const shown = stored.reminderAt ? { ...stored, reminderAt: suggestedTime ?? stored.reminderAt } : fresh;
  const times = reminders.listReminderTimes(target, false);
  const [nextTime = null] = times;
  const next = suggestedTime ?? times.find((time) => isOccurrenceOf(stored, Time.toMillis(time)));
  const state = new ReminderDateTimeSheetState(clock, shown, next ? Time.toMillis(next) : null);
  return new Promise((answer) => {
    const render = (page: OpenPage<ReminderSheetResult>) => (
      <ReminderDateTimeSheet
        services={services}
        state={state}
        subject={subjectOf(target)}
        nextTime={nextTime}
        onOpenSchedule={async (day) => {
          await services.openSchedule(target, day);
          if (!(await reminders.isUnchanged(target))) page.close(); // What it shows is out of date.
        }}
        onAnswer={(result) => {
          answer(result); // It is stored before the sheet leaves, which keeps slow phones busy.
          page.close();
        }}
        onClose={() => page.close()}
      />
    );
    void navigator.push(render, 'dialog').then(() => answer(undefined));
  });
}

/** What the reminder is about, in the user's words where there are any. */
function subjectOf({ card, item }: ReminderTarget): string {
  if (item) return item.content.trim() || texts.value.currentItem;
  return card.title.trim() || card.preview?.trim() || texts.value.currentNote;
}
