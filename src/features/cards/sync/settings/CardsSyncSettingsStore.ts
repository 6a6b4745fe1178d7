import { sharedKeys } from '#features/cards/core';
import {
  type CredentialStore,
  formatTime,
  type Preferences,
  type PreferenceValue,
  parseTime,
  type Time,
} from '#platform';
import { CardsSyncSettings, cardsSyncBackends } from './CardsSyncSettings';
import type { CardsSyncStatus } from './CardsSyncStatus';

const keys = {
  backend: 'cards_webdav_sync_backend_v1',
  enabled: sharedKeys.syncEnabled,
  serverUrl: sharedKeys.syncServerUrl,
  username: sharedKeys.syncUsername,
  remoteFolder: 'cards_webdav_sync_root_path_v1',
  /** In the credential store. */
  password: sharedKeys.syncPassword,
} as const;

const timeKeys = {
  lastSyncedAt: 'cards_webdav_sync_last_synced_at_v1',
  lastPushedAt: 'cards_webdav_sync_last_pushed_at_v1',
  lastPulledAt: 'cards_webdav_sync_last_pulled_at_v1',
  failingSince: 'cards_webdav_sync_last_error_since_v1',
} as const;

const textKeys = {
  lastError: 'cards_webdav_sync_last_error_v1',
  lastPushError: 'cards_webdav_sync_last_push_error_v1',
  lastPullError: 'cards_webdav_sync_last_pull_error_v1',
  lastWarning: 'cards_webdav_sync_last_warning_v1',
} as const;

/** The page and the store's worker each have one, over the same entries. */
export class CardsSyncSettingsStore {
  constructor(
    private readonly preferences: Preferences,
    private readonly credentials: CredentialStore,
  ) {}

  async load(): Promise<CardsSyncSettings> {
    const before = this.withPassword('');
    const loaded = this.withPassword(await this.readPassword());
    return hasSameLogin(before, loaded) ? loaded : this.load(); // Else the password may be the one for the server before.
  }

  async readPassword(): Promise<string> {
    return (await this.credentials.read(keys.password)) ?? '';
  }

  /** What is stored now, for those who know the password already. */
  withPassword(password: string): CardsSyncSettings {
    const { none } = CardsSyncSettings;
    const backend = this.preferences.getText(keys.backend);
    return {
      backend: cardsSyncBackends.find((known) => known === backend) ?? none.backend,
      enabled: this.preferences.getBoolean(keys.enabled) ?? none.enabled,
      serverUrl: this.preferences.getText(keys.serverUrl) ?? none.serverUrl,
      username: this.preferences.getText(keys.username) ?? none.username,
      password,
      remoteFolder: this.preferences.getText(keys.remoteFolder) ?? none.remoteFolder,
    };
  }

  /**
   * No server may hear the password for another one, also when the app ends in the middle of this. What went wrong with
   * other settings says nothing about these.
   */
  async save(settings: CardsSyncSettings): Promise<CardsSyncSettings> {
    const stored = CardsSyncSettings.normalized(settings);
    const keepsLogin = stored.password && hasSameLogin(stored, this.withPassword(''));
    if (!keepsLogin) await this.credentials.remove(keys.password);
    this.preferences.change(
      new Map<string, PreferenceValue>([
        [keys.backend, { type: 'text', value: stored.backend }],
        [keys.serverUrl, { type: 'text', value: stored.serverUrl }],
        [keys.username, { type: 'text', value: stored.username }],
        [keys.remoteFolder, { type: 'text', value: stored.remoteFolder }],
        [keys.enabled, { type: 'boolean', value: stored.enabled }],
      ]),
    );
    if (stored.password) await this.credentials.write(keys.password, stored.password);
    const none = { lastError: null, lastPushError: null, lastPullError: null, lastWarning: null };
    this.updateStatus({ ...none, failingSince: null });
    return stored;
  }

  get status(): CardsSyncStatus {
    const time = (key: string) => parseTime(this.preferences.getText(key)?.trim() ?? '');
    return {
      lastSyncedAt: time(timeKeys.lastSyncedAt),
      lastPushedAt: time(timeKeys.lastPushedAt),
      lastPulledAt: time(timeKeys.lastPulledAt),
      failingSince: time(timeKeys.failingSince),
      lastError: this.preferences.getText(textKeys.lastError),
      lastPushError: this.preferences.getText(textKeys.lastPushError),
      lastPullError: this.preferences.getText(textKeys.lastPullError),
      lastWarning: this.preferences.getText(textKeys.lastWarning),
    };
  }

  /** Fields that are not named stay as they are; null removes one. */
  updateStatus(changes: Partial<CardsSyncStatus>): void {
    for (const [name, key] of [...Object.entries(timeKeys), ...Object.entries(textKeys)]) {
      const value: Time | string | null | undefined = changes[name as keyof CardsSyncStatus];
      if (value === null) this.preferences.remove(key);
      else if (value !== undefined)
        this.preferences.setText(key, typeof value === 'string' ? value : formatTime(value));
    }
  }
}

const hasSameLogin = (one: CardsSyncSettings, other: CardsSyncSettings) =>
  one.serverUrl === other.serverUrl && one.username === other.username;
