import type { FileStore } from '#platform';
import type { CardsRepository } from './CardsRepository';

/**
 * Removes files that nothing names, because the app ended before their item was stored, or because it was deleted. To be
 * called after a start: what was touched since may belong to an item that is about to be stored, or to come back.
 */
export async function removeForgottenFiles(cards: CardsRepository, files: FileStore): Promise<void> {
  const unnamed = await cards.findUnnamedBlobs(files.listUntouched());
  const untouched = new Set(files.listUntouched()); // The answer took a moment.
  await Promise.all(unnamed.filter((hash) => untouched.has(hash)).map((hash) => files.remove(hash)));
}
