import type { CalendarServerAccount, UserCalendar } from '#features/cards/reminders/calendar';
import { withHostLogin } from '#features/host_login';
import { allTexts } from '#l10n/later';
import { OtherHostFailure } from '#platform';
import { askChoice, type Navigator } from '#ui_kit';

interface CalendarServerConnection {
  readonly navigator: Navigator;
  readonly calendar: UserCalendar;
  /** Hosts besides the server that may have the login. Those to which the user agrees come in addition. */
  readonly trustedHosts: Set<string>;
}

/** Some providers keep calendars on another host. False when the user does not want to log in there. */
export async function connectCalendarServer(
  connection: CalendarServerConnection,
  account: CalendarServerAccount,
): Promise<boolean> {
  const { navigator, calendar, trustedHosts } = connection;
  try {
    await withHostLogin(navigator, () => calendar.connect(account, [...trustedHosts]));
    return true;
  } catch (error) {
    if (!(error instanceof OtherHostFailure) || trustedHosts.has(error.host)) throw error;
    if (!(await askWhetherTrusted(navigator, error.host))) return false;
    trustedHosts.add(error.host);
    return connectCalendarServer(connection, account);
  }
}

async function askWhetherTrusted(navigator: Navigator, host: string): Promise<boolean> {
  const { calendarOtherHost, calendarOtherHostHint, calendarConnect } = allTexts.value;
  const choices = [{ answer: true, label: calendarConnect }];
  const question = { title: calendarOtherHost(host), message: calendarOtherHostHint, choices };
  return (await askChoice(navigator, question)) ?? false;
}
