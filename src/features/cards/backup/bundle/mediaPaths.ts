/** Where earlier versions kept pictures of the user's own, and the paths under which those files are stored now. */
export type MovedPictures = ReadonlyMap<string, string>;

const folders = ['cards/avatars/', 'cards/chat_backgrounds/'];

/** The path below the app's own folder; null for anything outside the folders for such pictures. */
export function safeMediaRelativePath(stored: string): string | null {
  const path = stored.trim().replaceAll('\\', '/');
  const isAbsolute = /^(\/|[a-z]:\/)/i.test(path);
  const start = isAbsolute ? folders.map((folder) => path.indexOf(`/${folder}`)).find((place) => place >= 0) : -1;
  if (start === undefined) return null;
  const segments: string[] = [];
  for (const segment of path.slice(start + 1).split('/')) {
    if (segment === '..' && segments.pop() === undefined) return null;
    if (segment && segment !== '.' && segment !== '..') segments.push(segment);
  }
  const relative = segments.join('/');
  return folders.some((folder) => relative.startsWith(folder)) ? relative : null;
}

/** A JSON text, in which other JSON texts may stand, with the paths that hold here. */
export function withMovedPictures(json: string, pictures: MovedPictures): string {
  if (pictures.size === 0) return json;
  const paths = /(?<=")[^"\\]*cards\/(?:avatars|chat_backgrounds)\/[^"\\]+/g;
  return json.replace(paths, (path) => pictures.get(safeMediaRelativePath(path) ?? '') ?? path);
}
