import type { StoreOpening } from './serveStore';

// Nothing else is here: Safari runs a worker's first script once more when a later one imports from it, and two stores would
// want the same files.
import('./serveStore').catch(({ name, message }: Error) => {
  const opening: StoreOpening = { error: { name, message } };
  postMessage(opening);
});
