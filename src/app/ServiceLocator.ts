import { AppLockGate } from '#features/app_lock';
import type { BackupStore } from '#features/cards/backup';
import type { CardsChangeNotifier, CardsRepository } from '#features/cards/core';
import type { ReminderServices } from '#features/cards/reminders';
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
  WebCredentialStore,
  WebFontFiles,
  WebLifecycle,
  WebPickFile,
} from '#platform';
import type { Navigator } from '#ui_kit';
import type { Store } from './store/openStore';

/** The services that live as long as this tab holds the store. */
export class ServiceLocator {
  readonly clock = new SystemClock();
  readonly credentials = new WebCredentialStore();
  readonly http = new RelayHttpTransport();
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
  readonly fonts: FontSettings;
  readonly glass: GlassSettings;
  readonly interaction: InteractionSettings;
  readonly locale: AppLocaleController;
  readonly noteSettings: NoteSettingsStore;
  readonly reminderStore: Remote<ReminderStore>;
  readonly sync: SyncState;
  readonly unreadableCount: Store['unreadableCount'];
  readonly widgetFeed: Remote<WidgetFeed>;

  /** The schedule's code is fetched when it is first shown. */
  readonly openSchedule: ReminderServices['openSchedule'] = async (...focus) => {
    await (await import('./pages')).openSchedule(this, ...focus);
  };

  constructor(
    { cards, changes, preferences, reminders, files, sync, backup, widgets, unreadableCount }: Store,
    readonly navigator: Navigator,
  ) {
    this.backup = backup;
    this.widgetFeed = widgets;
    this.unreadableCount = unreadableCount;
    this.cards = cards;
    this.changes = changes;
    this.preferences = preferences;
    this.files = files;
    this.reminderStore = reminders;
    this.addButton = new AddButtonSettings(preferences);
    this.appearance = new AppearanceSettings(preferences);
    this.appLock = new AppLockGate({ preferences, clock: this.clock, lifecycle: this.lifecycle });
    this.fonts = new FontSettings(preferences, new WebFontFiles(buildSettings.fontFolder), this.clock);
    this.glass = new GlassSettings(preferences);
    this.interaction = new InteractionSettings(preferences);
    this.locale = new AppLocaleController(preferences);
    this.noteSettings = new NoteSettingsStore(preferences);
    this.sync = new SyncState({ preferences, credentials: this.credentials, http: this.http, ...sync });
  }
}
