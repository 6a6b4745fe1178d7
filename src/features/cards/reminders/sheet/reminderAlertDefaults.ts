import type { Preferences } from '#platform';

/** Where a reminder is delivered. */
interface ReminderDestinations {
  readonly toAlarm: boolean;
  readonly toCalendar: boolean;
}

const alarmKey = 'cards_reminder_default_to_alarm_v1';
const calendarKey = 'cards_reminder_default_to_calendar_v1';

/** What a new reminder begins with: what the user chose last. */
export function loadReminderAlertDefaults(preferences: Preferences): ReminderDestinations {
  const toAlarm = preferences.getBoolean(alarmKey) ?? true;
  const toCalendar = preferences.getBoolean(calendarKey) ?? false;
  return { toAlarm: toAlarm || !toCalendar, toCalendar };
}

export function saveReminderAlertDefaults(preferences: Preferences, { toAlarm, toCalendar }: ReminderDestinations) {
  if (!toAlarm && !toCalendar) return;
  preferences.setBoolean(alarmKey, toAlarm);
  preferences.setBoolean(calendarKey, toCalendar);
}
