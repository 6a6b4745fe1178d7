import './MissingBackground.css';
import { blobHashFromImagePath } from '#features/cards/core';
import { missingFileText, transferFiles } from '#features/cards/sync';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { type Navigator, Pressable } from '#ui_kit';
import { fetchFile } from '../transfers/fetchAttachment';
import { MissingMediaPlaceholder } from './MissingMediaPlaceholder';
import { useFileUrl } from './useFileUrl';

interface MissingBackgroundProps {
  /** As stored with the card. */
  readonly path: string | null;
  readonly services: { readonly files: FileStore; readonly navigator: Navigator };
}

/** Tells that the picture behind a note is not on this device; a tap fetches it. Stands where nothing moves when it goes. */
export function MissingBackground({ path, services }: MissingBackgroundProps) {
  const hash = blobHashFromImagePath(path);
  const url = useFileUrl(services.files, hash); // It also finds what the list of files has missed.
  if (!hash || url !== null || services.files.has(hash)) return null;
  const { noteBackground } = allTexts.value;
  const placeholder = <MissingMediaPlaceholder type="image" hash={hash} isNotHere isSmall={false} />;
  return (
    <div class="missing-background">
      <span>{noteBackground}</span>
      {transferFiles.value ? (
        <Pressable
          aria-label={`${noteBackground}: ${missingFileText(hash)}`}
          onPress={() => void fetchFile(services, hash, noteBackground)}
        >
          {placeholder}
        </Pressable>
      ) : (
        placeholder
      )}
    </div>
  );
}
