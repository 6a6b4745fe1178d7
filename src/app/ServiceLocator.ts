import { AppLockGate } from '#features/app_lock';
import type { BackupStore } from '#features/cards/backup';
import type { CardsChangeNotifier, CardsRepository } from '#features/cards/core';
import {
  CardReminderActions,
  CardReminderService,
  type CardReminders,
  type ReminderServices,
} from '#features/cards/reminders';
import { DeviceCalendarMirror, UserCalendar } from '#features/cards/reminders/calendar';
import type { ReminderStore } from '#features/cards/reminders/store';
import { NoteSettingsStore } from '#features/cards/sticky';
import { SyncState } from '#features/cards/sync';
import type { WidgetFeed } from '#features/home_widgets';
import {
  AddButtonSettings,
  AppearanceSettings,
  FontSettings,
  GlassSettings,
  InteractionSettings,
} from '#features/settings';
import { AppLocaleController } from '#l10n';
import {
  buildSettings,
  type FileStore,
  type PickFile,
  RelayHttpTransport,
  type Remote,
  type StoredPreferences,
  SystemClock,
  WebAppBadge,
  WebCredentialStore,
  WebFontFiles,
  WebLifecycle,
  WebNotifications,
  WebPickFile,
} from '#platform';
import type { Navigator } from '#ui_kit';
import type { Store } from './store/openStore';

/** The services that live as long as this tab holds the store. */
export class ServiceLocator {
  readonly clock = new SystemClock();
  readonly backup: Remote<BackupStore>;
  readonly lifecycle = new WebLifecycle();
  readonly pickFile: PickFile = new WebPickFile();
  readonly cards: CardsRepository;
  readonly changes: CardsChangeNotifier;
  readonly preferences: StoredPreferences;
  readonly files: FileStore;
  readonly addButton: AddButtonSettings;
  readonly appearance: AppearanceSettings;
  readonly appLock: AppLockGate;
  readonly calendar: UserCalendar;
  readonly fonts: FontSettings;
  readonly glass: GlassSettings;
  readonly interaction: InteractionSettings;
  readonly locale: AppLocaleController;
  readonly noteSettings: NoteSettingsStore;
  readonly reminderService: CardReminderService;
  readonly reminderStore: Remote<ReminderStore>;
  readonly reminders: CardReminders;
  readonly sync: SyncState;
  readonly unreadableCount: Store['unreadableCount'];
  readonly widgetFeed: Remote<WidgetFeed>;

  /** The schedule's code is fetched when it is first shown. */
  readonly openSchedule: ReminderServices['openSchedule'] = async (...focus) => {
    await (await import('./pages')).openSchedule(this, ...focus);
  };

  constructor(
    { cards, changes, preferences, reminders: store, files, sync, backup, widgets, unreadableCount }: Store,
    readonly navigator: Navigator,
  ) {
    this.backup = backup;
    this.widgetFeed = widgets;
    this.unreadableCount = unreadableCount;
    this.cards = cards;
    this.changes = changes;
    this.preferences = preferences;
    this.files = files;
    this.reminderStore = store;
    this.addButton = new AddButtonSettings(preferences);
    this.appearance = new AppearanceSettings(preferences);
    this.appLock = new AppLockGate({ preferences, clock: this.clock, lifecycle: this.lifecycle });
    this.fonts = new FontSettings(preferences, new WebFontFiles(buildSettings.fontFolder), this.clock);
    this.glass = new GlassSettings(preferences);
    this.interaction = new InteractionSettings(preferences);
    this.locale = new AppLocaleController(preferences);
    this.noteSettings = new NoteSettingsStore(preferences);
    const server = { preferences, credentials: new WebCredentialStore(), http: new RelayHttpTransport() };
    this.calendar = new UserCalendar(server);
    this.sync = new SyncState({ ...server, ...sync });
    const calendar = new DeviceCalendarMirror(this.calendar, preferences);
    const ringing = { store, notifications: new WebNotifications(), calendar };
    this.reminderService = new CardReminderService({
      ...ringing,
      changes,
      badge: new WebAppBadge(),
      lifecycle: this.lifecycle,
    });
    this.reminders = new CardReminderActions({
      ...ringing,
      service: this.reminderService,
      preferences,
      clock: this.clock,
    });
  }
}
