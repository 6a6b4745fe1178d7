import './CalendarSheet.css';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { calendarErrorText } from '#features/cards/reminders/calendar';
import { withHostLogin } from '#features/host_login';
import { allTexts } from '#l10n/later';
import type { CalendarDescription } from '#platform';
import { ActivityIndicator, Button, ChoiceList, type OpenPage, Sheet } from '#ui_kit';
import { askForCalendarServer, type CalendarServerServices } from './CalendarServerSheet';

/** Lets the user choose the calendar for reminders, or connect another server. */
export async function askForCalendar(services: CalendarServerServices): Promise<void> {
  if (services.calendar.isPrivate) return askForCalendarServer(services);
  await services.navigator.push((page) => <CalendarSheet services={services} page={page} />, 'sheet');
}

interface CalendarSheetProps {
  readonly services: CalendarServerServices;
  readonly page: OpenPage;
}

function CalendarSheet({ services, page }: CalendarSheetProps) {
  const t = allTexts.value;
  const { calendar } = services;
  const calendars = useSignal<readonly CalendarDescription[] | null>(null);
  const error = useSignal<string | null>(null);

  useEffect(() => {
    withHostLogin(services.navigator, () => calendar.listCalendars()).then(
      (found) => {
        calendars.value = found.filter(({ isReadOnly }) => !isReadOnly);
      },
      (reason) => {
        error.value = calendarErrorText(reason);
      },
    );
  }, [calendar, services.navigator]);

  const choose = (id: string) => {
    const chosen = calendars.value?.find((each) => each.id === id);
    if (chosen && id !== calendar.targetId) calendar.choose(chosen);
    page.close();
  };
  return (
    <Sheet title={t.chooseCalendar} onClose={() => page.close()}>
      <div class="calendar-sheet">
        {!calendars.value && !error.value && <ActivityIndicator isCentred />}
        {error.value && (
          <p class="calendar-sheet-error" role="alert">
            {error.value}
          </p>
        )}
        {calendars.value && calendars.value.length > 0 && (
          <ChoiceList
            label={t.chooseCalendar}
            choices={calendars.value.map(({ id, name }) => ({ value: id, label: name }))}
            selected={calendar.targetId}
            onSelect={choose}
          />
        )}
        <Button
          look="plain"
          label={t.otherCalendarServer}
          onPress={() => {
            page.close();
            void askForCalendarServer(services);
          }}
        />
      </div>
    </Sheet>
  );
}
