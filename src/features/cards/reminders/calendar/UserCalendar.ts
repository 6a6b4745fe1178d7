import { sharedKeys } from '#features/cards/core';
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
  type SharedCalendarEvent,
  StoredDeviceCalendar,
} from '#platform';
import type { WantedCalendar } from '#platform/calendarServer';
import { CalendarLinks } from './CalendarLinks';
import { ownCalendarName } from './ownCalendarName';

const homeKey = 'cards_calendar_server_home_v1';
/** Id and name of the calendar there. */
const targetKey = 'cards_calendar_server_target_v1';
/** Its name in the credential store. */
const loginName = 'cards_calendar_server_login_v1';

export interface CalendarServerAccount {
  /** Any address on the server, or its bare name. */
  readonly address: string;
  readonly user: string;
  readonly password: string;
}

type CalendarTarget = Pick<CalendarDescription, 'id' | 'name'>;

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

  /** The calendar on the server into which new events go; null until that is known. */
  get target(): CalendarTarget | null {
    const [id, name] = this.services.preferences.getTextList(targetKey) ?? [];
    return id && name && !this.isPrivate ? { id, name } : null;
  }

  get targetId(): string | null {
    return this.target?.id ?? null;
  }

  get isPrivate(): boolean {
    return this.serverHome === null;
  }

  /** The server whose password is stored on this device. */
  get loginHost(): string | null {
    return this.serverHome && new URL(this.serverHome).host;
  }

  /** What is known already: the account in use, else that of the server with which the notes are shared. */
  async suggestAccount(): Promise<CalendarServerAccount> {
    const { preferences, credentials } = this.services;
    const login = await credentials.read(loginName).catch(() => null);
    if (login && this.serverHome) return { ...JSON.parse(login), address: this.serverHome };
    return {
      address: preferences.getText(sharedKeys.syncServerUrl) ?? '',
      user: preferences.getText(sharedKeys.syncUsername) ?? '',
      password: (await credentials.read(sharedKeys.syncPassword).catch(() => null)) ?? '',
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
    const calendars = await new ServerCalendar(http, login, home, this.wantedIn(home)).listCalendars();
    await credentials.write(loginName, JSON.stringify(login));
    this.server = null;
    preferences.setText(homeKey, home);
    this.keepTarget(calendars.find(({ isDefault }) => isDefault) ?? null);
    // Whatever stood there is now written to the server.
    for (const key of preferences.entries(deviceCalendarEventPrefix).keys()) preferences.remove(key);
  }

  /** Forgets the login. What stands on the server stays there. */
  async disconnect(): Promise<void> {
    const { credentials, preferences } = this.services;
    await credentials.remove(loginName);
    this.keepTarget(null);
    preferences.remove(homeKey);
    this.server = null;
  }

  /** Their reminders may go without them: those of other devices still need what stands on the server. */
  leaveEvents(): void {
    const links = new CalendarLinks(this.services.preferences);
    if (!this.isPrivate) for (const key of links.keys()) links.forget(key);
  }

  /** Events that stand in another calendar move, too. */
  choose(calendar: CalendarTarget): void {
    new CalendarLinks(this.services.preferences).leaveOthers(calendar.id);
    this.keepTarget(calendar);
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
    const { targetId } = this;
    const calendars = await (await this.current()).listCalendars();
    if (this.isPrivate) return calendars;
    if (this.targetId !== targetId) return this.listCalendars(); // The user has chosen another one meanwhile.
    this.keepTarget(calendars.find(({ isDefault }) => isDefault) ?? null);
    return calendars;
  }

  async createCalendar(name: string, color: number): Promise<string> {
    const id = await (await this.current()).createCalendar(name, color);
    if (!this.isPrivate) this.keepTarget({ id, name });
    return id;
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

  async findEvent(calendarId: string, key: string, signature: string): Promise<SharedCalendarEvent | null> {
    return (await this.current()).findEvent(calendarId, key, signature);
  }

  async deleteEvent(calendarId: string, eventId: string): Promise<boolean> {
    return (await this.current()).deleteEvent(calendarId, eventId);
  }

  private keepTarget(target: CalendarTarget | null): void {
    const { preferences } = this.services;
    if (target?.id === this.target?.id && target?.name === this.target?.name) return;
    if (target) preferences.setTextList(targetKey, [target.id, target.name]);
    else preferences.remove(targetKey);
    this.server = null; // It prefers the target.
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
    const server = new ServerCalendar(http, login, current, this.wantedIn(current));
    if (current !== home) preferences.setText(homeKey, current);
    return server;
  }

  /** Whoever connected before a calendar could be chosen keeps the one in use. */
  private wantedIn(home: string): WantedCalendar {
    const formerHome = this.serverHome ?? home;
    const id = this.targetId ?? new CalendarLinks(this.services.preferences).calendarIn(formerHome);
    return { id: id?.replace(formerHome, home) ?? null, name: ownCalendarName };
  }
}
