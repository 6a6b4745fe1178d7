import { type CalendarServerAccount, calendarErrorText, type UserCalendar } from '#features/cards/reminders/calendar';
import './CalendarServerSheet.css';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import type { Preferences } from '#platform';
import { Button, type Navigator, type OpenPage, Sheet, showTransientMessage, TextField } from '#ui_kit';

const offeredKey = 'cards_calendar_server_offered_v1';

interface CalendarServerServices {
  readonly navigator: Navigator;
  readonly calendar: UserCalendar;
  readonly preferences: Preferences;
}

/** Once only: who answered "Not now", which gives true, finds the way beside the calendar switch. */
export async function offerCalendarServer(services: CalendarServerServices): Promise<boolean> {
  const { calendar, preferences } = services;
  if (!calendar.isPrivate || preferences.getBoolean(offeredKey)) return false;
  preferences.setBoolean(offeredKey, true);
  await askForCalendarServer(services);
  return calendar.isPrivate;
}

export async function askForCalendarServer({ navigator, calendar }: CalendarServerServices): Promise<void> {
  const account = await calendar.suggestAccount();
  await navigator.push((page) => <CalendarServerSheet calendar={calendar} account={account} page={page} />, 'sheet');
}

interface CalendarServerSheetProps {
  readonly calendar: UserCalendar;
  readonly account: CalendarServerAccount;
  readonly page: OpenPage;
}

function CalendarServerSheet({ calendar, account, page }: CalendarServerSheetProps) {
  const t = allTexts.value;
  const address = useSignal(account.address);
  const user = useSignal(account.user);
  const password = useSignal(account.password);
  const error = useSignal<string | null>(null);
  const isBusy = useSignal(false);
  const isComplete = !!(address.value.trim() && user.value.trim() && password.value);

  const connect = async () => {
    if (!isComplete || isBusy.value) return;
    isBusy.value = true;
    error.value = null;
    try {
      await calendar.connect({ address: address.value, user: user.value.trim(), password: password.value });
      page.close();
      showTransientMessage(t.calendarConnected);
    } catch (reason) {
      error.value = calendarErrorText(reason);
    } finally {
      isBusy.value = false;
    }
  };

  const fields = [
    { label: t.calendarServerAddress, text: address, type: 'url', autocomplete: 'url' },
    { label: t.username, text: user, type: 'text', autocomplete: 'username' },
    { label: t.password, text: password, type: 'password', autocomplete: 'current-password' },
  ] as const;
  return (
    <Sheet title={t.connectCalendar} onClose={() => page.close()}>
      <div class="calendar-server-sheet">
        <p class="calendar-server-hint">{t.connectCalendarHint}</p>
        {fields.map(({ text, ...field }) => (
          <TextField
            key={field.label}
            {...field}
            isVerbatim
            value={text.value}
            isDisabled={isBusy.value}
            onInput={(value) => {
              text.value = value;
            }}
            onSubmit={connect}
          />
        ))}
        {error.value && (
          <p class="calendar-server-error" role="alert">
            {error.value}
          </p>
        )}
        <div class="calendar-server-actions">
          <Button
            isWide
            label={isBusy.value ? t.inProgress : t.calendarConnect}
            isDisabled={!isComplete || isBusy.value}
            onPress={connect}
          />
          <Button look="plain" label={t.feedbackNotNow} onPress={() => page.close()} />
        </div>
      </div>
    </Sheet>
  );
}
