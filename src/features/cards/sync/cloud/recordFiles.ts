import type { FilePlace } from '../remote/SyncRoute';
import type { CardsCloudKitNativeBridge } from './CardsCloudKitNativeBridge';

const hashIn = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/** The platform's cloud finds files by their hash alone. */
export function recordFiles(bridge: CardsCloudKitNativeBridge): FilePlace['remote'] {
  return {
    find: async (path) => {
      const name = hashIn(path);
      const isThere = await bridge.checkBlobExists(name);
      return isThere ? { name, isFolder: false, tag: null, modified: null, size: null } : null;
    },
    read: (path) => bridge.downloadBlob(hashIn(path)),
    write: async (path, content) => {
      const bytes = content instanceof Blob ? new Uint8Array(await content.arrayBuffer()) : content;
      await bridge.uploadBlob(hashIn(path), bytes);
      return null;
    },
    makeFolder: async () => {},
  };
}
