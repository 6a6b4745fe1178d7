import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import type { FileStore } from '#platform';

/** The address of a stored file, for as long as it is wanted; the one before stays until the next is known. */
export function useFileUrl(files: FileStore, hash: string | null): string | null {
  const url = useSignal<string | null>(null);
  useEffect(() => {
    if (!hash) {
      url.value = null;
      return;
    }
    let isWanted = true;
    const acquired = files.acquireUrl(hash).catch(() => null); // An unreadable file is one that is not here.
    void acquired.then((found) => {
      if (isWanted) url.value = found;
    });
    return () => {
      isWanted = false;
      void acquired.then((found) => found && files.releaseUrl(found));
    };
  }, [files, hash]);
  return url.value;
}
