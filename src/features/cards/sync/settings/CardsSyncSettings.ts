const defaultFolder = 'corvelin-sync';

/**
 * A server of the user's, or the platform's own cloud: files in its drive, the same files as its documents, or records.
 * Each of the latter three takes the place of the one before.
 */
export const cardsSyncBackends = ['webDav', 'iCloud', 'cloudKit', 'cloudKitNative'] as const;
export type CardsSyncBackend = (typeof cardsSyncBackends)[number];

/** How this device reaches the place through which it shares its notes. */
export interface CardsSyncSettings {
  readonly backend: CardsSyncBackend;
  readonly enabled: boolean;
  readonly serverUrl: string;
  readonly username: string;
  readonly password: string;
  /** Below the server's address; the notes of all devices meet there. */
  readonly remoteFolder: string;
}

export const CardsSyncSettings = {
  none: {
    backend: 'webDav',
    enabled: false,
    serverUrl: '',
    username: '',
    password: '',
    remoteFolder: defaultFolder,
  } as CardsSyncSettings,

  /** As they are stored, whatever way they were typed. A login within the address would show up in reports. */
  normalized(settings: CardsSyncSettings): CardsSyncSettings {
    const typed = settings.serverUrl.trim().replace(/\/+$/, '');
    const withScheme = typed === '' || /^https?:\/\//i.test(typed) ? typed : `https://${typed}`;
    const serverUrl = withScheme.replace(/^(https?:\/\/)[^/?#]*@/i, '$1');
    const username = settings.username.trim();
    const remoteFolder = CardsSyncSettings.rootPath(settings) || '/'; // An empty text would name the usual folder.
    return { ...settings, serverUrl, username, remoteFolder };
  },

  /** Something is there for each field that a connection needs. */
  isConfigured({ backend, serverUrl, username, password }: CardsSyncSettings): boolean {
    return backend !== 'webDav' || !!(serverUrl.trim() && username.trim() && password);
  },

  /** The platform's cloud has one folder for all devices. */
  inCloud(settings: CardsSyncSettings, backend: CardsSyncBackend): CardsSyncSettings {
    return { ...settings, backend, remoteFolder: defaultFolder };
  },

  /** The folder without blank, doubled, leading or trailing parts. */
  rootPath({ remoteFolder }: CardsSyncSettings): string {
    const path = remoteFolder.trim().replaceAll('\\', '/') || defaultFolder;
    const names = path.split('/').map((name) => name.trim());
    return names.filter((name) => name && name !== '.' && name !== '..').join('/');
  },

  /** Names one folder of one user on one server; what is known of it is stored under this. */
  syncTarget(settings: CardsSyncSettings): string {
    if (settings.backend !== 'webDav') return `${settings.backend}|${CardsSyncSettings.rootPath(settings)}`;
    const { serverUrl, username } = CardsSyncSettings.normalized(settings);
    return `webDav|${serverUrl}|${username}|${CardsSyncSettings.rootPath(settings)}`;
  },

  /** The name of a service, for people. */
  backendLabel: ({ backend }: CardsSyncSettings): string => (backend === 'webDav' ? 'WebDAV' : 'iCloud'),

  /** The server and the folder, for people. */
  targetLabel(settings: CardsSyncSettings): string {
    if (settings.backend !== 'webDav') return CardsSyncSettings.backendLabel(settings);
    const { serverUrl } = CardsSyncSettings.normalized(settings);
    return URL.canParse(serverUrl) ? `${new URL(serverUrl).host}/${CardsSyncSettings.rootPath(settings)}` : serverUrl;
  },
};
