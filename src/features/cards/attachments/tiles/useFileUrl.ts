import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import type { FileStore } from '#platform';

/**
 * The address of a stored file, for as long as it is wanted; null when it is not here. Undefined until that is known,
 * but the one before stays so long.
 */
export function useFileUrl(files: FileStore, hash: string | null): string | null | undefined {
  const url = useSignal<string | null | undefined>(undefined);
  const isHere = hash !== null && files.has(hash);
  useEffect(() => {
    if (!hash) {
      url.value = undefined;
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
  }, [files, hash, isHere]);
  return url.value;
}
