import {
  type CalendarDescription,
  type CalendarEvent,
  type CredentialStore,
  DavFailure,
  type DeviceCalendar,
  deviceCalendarEventPrefix,
  type FoundCalendarEvent,
  type HttpTransport,
  type Preferences,
  StoredDeviceCalendar,
} from '#platform';
import { ownCalendarName } from './VerifiedCalendar';

const homeKey = 'cards_calendar_server_home_v1';
/** Its name in the credential store. */
const loginName = 'cards_calendar_server_login_v1';
const syncKeys = {
  address: 'cards_webdav_sync_server_url_v1',
  user: 'cards_webdav_sync_username_v1',
  /** In the credential store, too. */
  password: 'cards_webdav_sync_password_v1',
} as const;

export interface CalendarServerAccount {
  /** Any address on the server, or its bare name. */
  readonly address: string;
  readonly user: string;
  readonly password: string;
}

interface UserCalendarServices {
  readonly preferences: Preferences;
  readonly credentials: CredentialStore;
  readonly http: HttpTransport;
}

/** The calendars of the user's server once it is connected, until then one on this device alone. */
export class UserCalendar implements DeviceCalendar {
  private readonly onDevice: StoredDeviceCalendar;
  private server: Promise<DeviceCalendar> | null = null;

  constructor(private readonly services: UserCalendarServices) {
    this.onDevice = new StoredDeviceCalendar(services.preferences);
  }

  /** The folder that holds the user's calendars on the server; null until one is connected. */
  get serverHome(): string | null {
    return this.services.preferences.getText(homeKey);
  }

  get isPrivate(): boolean {
    return this.serverHome === null;
  }

  /** What is known already: the account in use, else that of the server with which the notes are shared. */
  async suggestAccount(): Promise<CalendarServerAccount> {
    const { preferences, credentials } = this.services;
    const login = await credentials.read(loginName).catch(() => null);
    if (login && this.serverHome) return { ...JSON.parse(login), address: this.serverHome };
    return {
      address: preferences.getText(syncKeys.address) ?? '',
      user: preferences.getText(syncKeys.user) ?? '',
      password: (await credentials.read(syncKeys.password).catch(() => null)) ?? '',
    };
  }

  /**
   * Rejects with what went wrong, and changes nothing then. The login goes to the server at the address; an
   * `OtherHostFailure` names another one that asks for it, and gets it once it is among `trustedHosts`.
   */
  async connect(
    { address, user, password }: CalendarServerAccount,
    trustedHosts: readonly string[] = [],
  ): Promise<void> {
    const { http, credentials, preferences } = this.services;
    const login = { user, password };
    const { findCalendarHome, ServerCalendar } = await import('#platform/calendarServer');
    const home = await findCalendarHome(http, login, address, trustedHosts);
    await new ServerCalendar(http, login, home, ownCalendarName).listCalendars();
    await credentials.write(loginName, JSON.stringify(login));
    this.server = null;
    preferences.setText(homeKey, home);
    // Whatever stood there is now written to the server.
    for (const key of preferences.entries(deviceCalendarEventPrefix).keys()) preferences.remove(key);
  }

  /** The settings may have come from another device, in a backup; its password did not. */
  async forgetUnknownServer(): Promise<void> {
    if (!this.isPrivate && (await this.services.credentials.read(loginName)) === null)
      this.services.preferences.remove(homeKey);
  }

  async hasPermission(): Promise<boolean> {
    return (await this.current()).hasPermission();
  }

  async askPermission(): Promise<boolean> {
    return (await this.current()).askPermission();
  }

  async listCalendars(): Promise<readonly CalendarDescription[]> {
    return (await this.current()).listCalendars();
  }

  async createCalendar(name: string, color: number): Promise<string> {
    return (await this.current()).createCalendar(name, color);
  }

  hasCalendar(calendarId: string): boolean {
    const home = this.serverHome;
    return home === null ? this.onDevice.hasCalendar(calendarId) : calendarId.startsWith(home);
  }

  async readEvents(calendarId: string, eventIds: readonly string[]): Promise<readonly FoundCalendarEvent[]> {
    return (await this.current()).readEvents(calendarId, eventIds);
  }

  async writeEvent(calendarId: string, event: CalendarEvent, key: string): Promise<string> {
    return (await this.current()).writeEvent(calendarId, event, key);
  }

  async findEvent(calendarId: string, key: string, signature: string): Promise<string | null> {
    return (await this.current()).findEvent(calendarId, key, signature);
  }

  async deleteEvent(calendarId: string, eventId: string): Promise<void> {
    await (await this.current()).deleteEvent(calendarId, eventId);
  }

  private async current(): Promise<DeviceCalendar> {
    const home = this.serverHome;
    if (home === null) return this.onDevice;
    this.server ??= this.openServer(home);
    return this.server.catch((error) => {
      this.server = null;
      throw error;
    });
  }

  private async openServer(home: string): Promise<DeviceCalendar> {
    const { http, credentials, preferences } = this.services;
    const stored = await credentials.read(loginName);
    if (stored === null) throw new DavFailure(401, 'The password is gone.');
    const login = JSON.parse(stored);
    const { findProtectedHome, ServerCalendar } = await import('#platform/calendarServer');
    const current = await findProtectedHome(http, login, home);
    if (current !== home) preferences.setText(homeKey, current);
    return new ServerCalendar(http, login, current, ownCalendarName);
  }
}
