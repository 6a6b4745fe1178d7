import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { blobHashFromImagePath } from '#features/cards/core';
import type { FileStore } from '#platform';

/** The address of a picture by its stored path, for as long as the component lives; null without the file. */
export function usePictureUrl(files: FileStore, path: string | null): string | null {
  const hash = blobHashFromImagePath(path);
  const url = useSignal<string | null>(null);
  useEffect(() => {
    if (!hash || !files.has(hash)) {
      url.value = null;
      return;
    }
    let isWanted = true;
    const acquired = files.acquireUrl(hash).catch(() => null); // An unreadable picture is one that is not here.
    void acquired.then((found) => {
      if (isWanted) url.value = found;
    });
    return () => {
      isWanted = false;
      void acquired.then((found) => found && files.releaseUrl(found));
    };
  }, [files, hash, url]);
  return url.value;
}
