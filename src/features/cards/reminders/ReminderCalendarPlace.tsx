import './ReminderCalendarPlace.css';
import { texts } from '#l10n';
import { Time } from '#platform';
import { Button } from '#ui_kit';
import { askForCalendarServer } from './CalendarServerSheet';
import type { ReminderServices } from './ReminderServices';
import { reminderGlanceText } from './reminderTimeText';

/** As often as phones fetch calendars, at best. */
const fetchMillis = 15 * 60_000;

interface ReminderCalendarPlaceProps {
  readonly services: ReminderServices;
  /** When the calendar rings first, in milliseconds since 1970; null when it never does. */
  readonly ringsAt: number | null;
  /** Then a server's calendar counts from midnight, whatever time was chosen. */
  readonly isAllDay: boolean;
}

/** Where the calendar is, and the way to connect another one. */
export function ReminderCalendarPlace({ services, ringsAt, isAllDay }: ReminderCalendarPlaceProps) {
  const t = texts.value;
  const home = services.calendar.serverHome;
  const open = () => void askForCalendarServer(services);
  const isSoon = ringsAt !== null && ringsAt < Date.now() + fetchMillis;
  const time = ringsAt === null ? null : Time.fromDate(new Date(ringsAt));
  return (
    <div class="reminder-calendar-place">
      {home === null && <span>{t.calendarOnThisDeviceOnly}</span>}
      {home !== null && isAllDay && !isSoon && time && (
        <span>{t.calendarRingsAt(reminderGlanceText(time, services.clock.now(), false))}</span>
      )}
      {home !== null && isSoon ? (
        <span>{t.phonesFetchCalendarsSlowly}</span>
      ) : (
        <Button
          look="plain"
          label={home === null ? t.calendarConnect : t.calendarOnServer(new URL(home).hostname)}
          onPress={open}
        />
      )}
    </div>
  );
}
