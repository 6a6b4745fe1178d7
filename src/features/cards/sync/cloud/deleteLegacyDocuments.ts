import { headPath, listHeads, readHead } from '../folder/SyncFolder';
import type { CardsChannelRemote } from './CardsChannelRemote';

/** All that devices published as documents, each one's head first: no other may read it while files go. */
export async function deleteLegacyDocuments(documents: CardsChannelRemote): Promise<void> {
  let failures = 0;
  for (const device of (await listHeads(documents)).keys()) {
    const head = await readHead(documents, device).catch(() => null);
    const files = head && head !== 'untrusted' ? [head.baseCheckpointPath, ...head.segmentPaths] : [];
    for (const path of [headPath(device), ...files]) {
      await documents.delete(path).catch(() => {
        failures++;
      });
    }
  }
  if (failures > 0) throw new Error(`Legacy CloudKit cleanup left ${failures} file(s) for retry`);
}
