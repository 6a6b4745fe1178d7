import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { blobHashFromImagePath } from '#features/cards/core';
import type { FileStore } from '#platform';
import type { PictureVariant } from './PictureVariant';
import { learnPictureScheme, pictureScheme } from './pictureScheme';
import { smallPictureUrl } from './smallPictureUrl';

/** The address of a picture by its stored path, for as long as the component lives; null without the file. */
export function usePictureUrl(files: FileStore, path: string | null, variant: PictureVariant): string | null {
  const hash = blobHashFromImagePath(path);
  // While the app takes over the kept home page, the copy there stands in until the file is read.
  const keptPage = document.querySelector('#app[aria-busy]');
  const kept = keptPage?.querySelector<HTMLImageElement>(`[data-picture*="${hash}"]`);
  const url = useSignal(kept ? kept.src : null);
  const isKeptWhole = kept?.complete && kept.naturalWidth > 0; // One that was still coming in is kept as an empty one.
  if (hash && isKeptWhole && !pictureScheme(path)) learnPictureScheme(hash, kept);
  const isHere = hash !== null && files.has(hash);
  useEffect(() => {
    if (!hash || !isHere) {
      url.value = null;
      return;
    }
    let isWanted = true;
    const show = (found: string | null) => {
      if (isWanted) url.value = found;
    };
    const forget = () => {
      isWanted = false;
    };
    if (variant === 'card') {
      void smallPictureUrl(files, hash).then(show);
      return forget;
    }
    const acquired = files.acquireUrl(hash).catch(() => null); // An unreadable picture is one that is not here.
    void acquired.then(show);
    return () => {
      forget();
      void acquired.then((found) => found && files.releaseUrl(found));
    };
  }, [files, hash, isHere, variant, url]);
  return url.value;
}
