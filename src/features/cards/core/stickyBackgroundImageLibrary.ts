import type { Preferences } from '#platform';
import { normalizeBlobHash } from './blobPaths';
import { isJsonMap, type JsonMap } from './valueCoding';

const libraryKey = 'cards_note_sticky_background_image_library_v1';

/** The pictures used behind notes so far, oldest first. */
export function loadStickyBackgroundImageLibrary(preferences: Preferences): readonly string[] {
  return normalized(preferences.getTextList(libraryKey) ?? []);
}

export function saveStickyBackgroundImageLibrary(preferences: Preferences, paths: readonly string[]): void {
  preferences.setTextList(libraryKey, normalized(paths));
}

/** Appends what is not yet there and gives the new library. */
export function addToStickyBackgroundImageLibrary(preferences: Preferences, paths: readonly string[]) {
  const library = normalized([...loadStickyBackgroundImageLibrary(preferences), ...paths]);
  preferences.setTextList(libraryKey, library);
  return library;
}

/** The pictures that a card's exchange form names: its own and those of the sender's library. */
export function threadStickyBackgroundBlobHashes({ chatSettings }: JsonMap): readonly string[] {
  if (!isJsonMap(chatSettings)) return [];
  const library = chatSettings.stickyBackgroundImageLibraryBlobHashes;
  const named = [chatSettings.stickyBackgroundImageBlobHash, ...(Array.isArray(library) ? library : [])];
  return [...new Set(named.map(normalizeBlobHash).filter((hash) => hash !== null))];
}

function normalized(paths: readonly string[]): readonly string[] {
  return [...new Set(paths.map((path) => path.trim()).filter(Boolean))];
}
