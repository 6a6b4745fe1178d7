import './CalendarServerSheet.css';
import { useSignal } from '@preact/signals';
import { useState } from 'preact/hooks';
import { type CalendarServerAccount, calendarErrorText, type UserCalendar } from '#features/cards/reminders/calendar';
import { forgetUnneededLogin, type LoginKeepers } from '#features/host_login';
import { allTexts } from '#l10n/later';
import type { Preferences } from '#platform';
import { Button, type Navigator, type OpenPage, Sheet, showTransientMessage, TextField } from '#ui_kit';
import { connectCalendarServer } from './connectCalendarServer';

const offeredKey = 'cards_calendar_server_offered_v1';

export interface CalendarServerServices extends LoginKeepers {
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

export async function askForCalendarServer(services: CalendarServerServices): Promise<void> {
  const account = await services.calendar.suggestAccount();
  await services.navigator.push(
    (page) => <CalendarServerSheet services={services} account={account} page={page} />,
    'sheet',
  );
}

interface CalendarServerSheetProps {
  readonly services: CalendarServerServices;
  readonly account: CalendarServerAccount;
  readonly page: OpenPage;
}

function CalendarServerSheet({ services, account, page }: CalendarServerSheetProps) {
  const t = allTexts.value;
  const address = useSignal(account.address);
  const user = useSignal(account.user);
  const password = useSignal(account.password);
  const error = useSignal<string | null>(null);
  const isBusy = useSignal(false);
  const [trustedHosts] = useState(() => new Set<string>());
  const filled = [address.value.trim(), user.value.trim(), password.value].filter(Boolean);
  const isEmptied = filled.length === 0 && !services.calendar.isPrivate;
  const isComplete = filled.length === 3 || isEmptied;

  const connect = async () => {
    if (!isComplete || isBusy.value) return;
    isBusy.value = true;
    error.value = null;
    try {
      const typed = { address: address.value, user: user.value.trim(), password: password.value };
      if (isEmptied) await disconnect(services);
      else if (!(await connectCalendarServer({ ...services, trustedHosts }, typed))) return;
      page.close();
      showTransientMessage(isEmptied ? t.calendarDisconnected : t.calendarConnected);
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
            label={isBusy.value ? t.inProgress : isEmptied ? t.calendarDisconnect : t.calendarConnect}
            isDisabled={!isComplete || isBusy.value}
            onPress={connect}
          />
          <Button look="plain" label={t.feedbackNotNow} onPress={() => page.close()} />
        </div>
      </div>
    </Sheet>
  );
}

async function disconnect(services: CalendarServerServices): Promise<void> {
  await services.calendar.disconnect();
  await forgetUnneededLogin(services);
}
