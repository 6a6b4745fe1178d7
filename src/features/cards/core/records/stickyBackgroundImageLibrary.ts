import type { Preferences } from '#platform';
import { cardsBlobRelativePath, normalizeBlobHash } from './blobPaths';
import { isJsonMap, type JsonMap } from './valueCoding';

export const stickyBackgroundLibraryKey = 'cards_note_sticky_background_image_library_v1';
/** Deleted pictures, because the libraries of other devices go on naming them. */
export const deletedStickyBackgroundsKey = 'cards_note_sticky_background_image_deleted_v1';

/** The pictures used behind notes so far, oldest first. */
export function loadStickyBackgroundImageLibrary(preferences: Preferences): readonly string[] {
  return normalized(preferences.getTextList(stickyBackgroundLibraryKey) ?? []);
}

export function saveStickyBackgroundImageLibrary(preferences: Preferences, paths: readonly string[]): void {
  const library = normalized(paths);
  const known = [...loadDeleted(preferences), ...loadStickyBackgroundImageLibrary(preferences)];
  preferences.setTextList(stickyBackgroundLibraryKey, library);
  preferences.setTextList(deletedStickyBackgroundsKey, normalized(known.filter((path) => !library.includes(path))));
}

/** Appends what is not yet there and gives the new library. */
export function addToStickyBackgroundImageLibrary(preferences: Preferences, paths: readonly string[]) {
  const present = loadStickyBackgroundImageLibrary(preferences);
  const library = normalized([...present, ...paths]);
  if (library.length > present.length) saveStickyBackgroundImageLibrary(preferences, library);
  return library;
}

/** A picture that was deleted here comes back only when the received card itself shows it. */
export function addReceivedStickyBackgrounds(preferences: Preferences, payload: JsonMap, shownPath: string | null) {
  const deleted = new Set(loadDeleted(preferences));
  const named = threadStickyBackgroundBlobHashes(payload).map(cardsBlobRelativePath);
  const paths = named.filter((path) => path !== null).filter((path) => path === shownPath || !deleted.has(path));
  addToStickyBackgroundImageLibrary(preferences, paths);
}

/** The pictures that a card's exchange form names: its own and those of the sender's library. */
function threadStickyBackgroundBlobHashes({ chatSettings }: JsonMap): readonly string[] {
  if (!isJsonMap(chatSettings)) return [];
  const library = chatSettings.stickyBackgroundImageLibraryBlobHashes;
  const named = [chatSettings.stickyBackgroundImageBlobHash, ...(Array.isArray(library) ? library : [])];
  return [...new Set(named.map(normalizeBlobHash).filter((hash) => hash !== null))];
}

function normalized(paths: readonly string[]): readonly string[] {
  return [...new Set(paths.map((path) => path.trim()).filter(Boolean))];
}

function loadDeleted(preferences: Preferences): readonly string[] {
  return preferences.getTextList(deletedStickyBackgroundsKey) ?? [];
}
