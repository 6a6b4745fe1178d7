import './ReminderCalendarPlace.css';
import { texts } from '#l10n';
import { Button } from '#ui_kit';
import { askForCalendarServer } from './CalendarServerSheet';
import type { ReminderServices } from './ReminderServices';

/** As often as phones fetch calendars, at best. */
const fetchMillis = 15 * 60_000;

interface ReminderCalendarPlaceProps {
  readonly services: ReminderServices;
  /** When the calendar rings first, in milliseconds since 1970; null when it never does. */
  readonly ringsAt: number | null;
}

/** Where the calendar is, and the way to connect another one. */
export function ReminderCalendarPlace({ services, ringsAt }: ReminderCalendarPlaceProps) {
  const t = texts.value;
  const home = services.calendar.serverHome;
  const open = () => void askForCalendarServer(services);
  const isSoon = ringsAt !== null && ringsAt < Date.now() + fetchMillis;
  return (
    <div class="reminder-calendar-place">
      {home === null && <span>{t.calendarOnThisDeviceOnly}</span>}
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
