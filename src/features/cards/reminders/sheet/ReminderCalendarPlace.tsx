import './ReminderCalendarPlace.css';
import { useEffect } from 'preact/hooks';
import type { UserCalendar } from '#features/cards/reminders/calendar';
import { allTexts } from '#l10n/later';
import { minuteMillis, Time } from '#platform';
import { Button } from '#ui_kit';
import type { ReminderServices } from '../service/ReminderServices';
import { reminderGlanceText } from '../service/reminderTimeText';
import { askForCalendar } from './CalendarSheet';

/** As often as phones fetch calendars, at best. */
const fetchMillis = 15 * minuteMillis;

interface ReminderCalendarPlaceProps {
  readonly services: ReminderServices;
  /** When the calendar rings first, in milliseconds since 1970; null when it never does. */
  readonly ringsAt: number | null;
  /** Then a server's calendar counts from midnight, whatever time was chosen. */
  readonly isAllDay: boolean;
}

/** Where the calendar is, and the way to connect another one. */
export function ReminderCalendarPlace({ services, ringsAt, isAllDay }: ReminderCalendarPlaceProps) {
  const t = allTexts.value;
  const { calendar, clock } = services;
  const { serverHome, target } = calendar;
  const isUnknown = serverHome !== null && target === null;
  useEffect(() => {
    if (isUnknown) calendar.listCalendars().catch(() => {}); // Out of reach: its name has to wait.
  }, [calendar, isUnknown]);
  const isSoon = ringsAt !== null && ringsAt < Date.now() + fetchMillis;
  const time = ringsAt === null ? null : Time.fromDate(new Date(ringsAt));
  return (
    <div class="reminder-calendar-place">
      {serverHome === null && <span>{t.calendarOnThisDeviceOnly}</span>}
      {serverHome !== null && isAllDay && !isSoon && time && (
        <span>{t.calendarRingsAt(reminderGlanceText(time, clock.now(), false))}</span>
      )}
      {serverHome !== null && isSoon ? (
        <span>{t.phonesFetchCalendarsSlowly}</span>
      ) : (
        <Button look="plain" label={placeText(calendar)} onPress={() => void askForCalendar(services)} />
      )}
    </div>
  );
}

function placeText({ serverHome, target }: UserCalendar): string {
  const t = allTexts.value;
  if (serverHome === null) return t.calendarConnect;
  const server = new URL(serverHome).hostname;
  return target ? t.calendarNamedOnServer(target.name, server) : t.calendarOnServer(server);
}
