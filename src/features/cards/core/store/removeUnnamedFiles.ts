import type { FileStore } from '#platform';
import type { CardsRepository } from './CardsRepository';

/** Takes what the store gives after deleting cards for ever. A file may be in use again meanwhile, so it asks once more. */
export async function removeUnnamedFiles(
  cards: CardsRepository,
  files: FileStore,
  hashes: readonly string[],
): Promise<void> {
  if (hashes.length === 0) return;
  const unnamed = await cards.findUnnamedBlobs(hashes);
  await Promise.all(unnamed.map((hash) => files.remove(hash)));
}

/** Also those that snapshots still name. */
export async function letGoOfUnnamedFiles(
  cards: CardsRepository,
  files: FileStore,
  hashes: readonly string[],
): Promise<void> {
  const unnamed = await cards.findUnnamedBlobs(hashes);
  await Promise.all(unnamed.map((hash) => files.letGo(hash)));
}
