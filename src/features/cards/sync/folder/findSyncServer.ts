import type { HttpTransport } from '#platform';
import { serversNamed } from '#platform/dav';
import { RemoteFailure } from '../remote/SyncRemote';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { CardsWebDavRemote } from './CardsWebDavRemote';

export interface FoundSyncServer {
  /** With the address at which the server has the user's files. */
  readonly settings: CardsSyncSettings;
  /** How many devices share their notes there; null before the first. */
  readonly deviceCount: number | null;
}

/** People know their server's name; few know where it keeps files. */
export async function findSyncServer(http: HttpTransport, typed: CardsSyncSettings): Promise<FoundSyncServer> {
  const settings = CardsSyncSettings.normalized(typed);
  let failure: RemoteFailure | null = null;
  for (const server of serversNamed(typed.serverUrl, settings.serverUrl)) {
    for (const folder of ['', `/remote.php/dav/files/${encodeURIComponent(settings.username)}`]) {
      const found = { ...settings, serverUrl: server + folder };
      try {
        return { settings: found, deviceCount: await new CardsWebDavRemote(http, found).countDevices() };
      } catch (error) {
        if (!(error instanceof RemoteFailure) || error.kind === 'login' || error.kind === 'later') throw error;
        if (!failure || failure.kind === 'offline') failure = error;
        if (error.kind === 'offline') break;
      }
    }
  }
  throw failure;
}
