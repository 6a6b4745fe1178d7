import { parseJson } from '#platform';

/** What the makers say about versions. */
export interface AppAnnouncement {
  readonly latest: string;
  readonly minSupported: string;
  /** Where the latest version is obtained. */
  readonly storeUrl: string;
}

/** Null when the file is not one that this version understands. */
export function parseAnnouncement(file: string): AppAnnouncement | null {
  const { schemaVersion, android } = Object(parseJson(file));
  if (!Number.isInteger(schemaVersion) || schemaVersion >= 2) return null;
  const { latest, minSupported, storeUrl } = Object(Object(android).direct);
  const isWhole = [latest, minSupported, storeUrl].every((text) => typeof text === 'string' && text !== '');
  return isWhole && parseVersion(latest) && parseVersion(minSupported) ? { latest, minSupported, storeUrl } : null;
}

/** Below zero when `a` is the older one. Texts that are no versions equal everything, so that none forces an update. */
export function compareAppVersions(a: string, b: string): number {
  const [left, right] = [parseVersion(a), parseVersion(b)];
  if (!left || !right) return 0;
  const place = left.findIndex((number, index) => number !== right[index]);
  return (left[place] ?? 0) - (right[place] ?? 0);
}

function parseVersion(text: string): readonly number[] | null {
  const parts = (text.split(/[-+]/)[0] ?? '').split('.').slice(0, 3);
  return parts.every((part) => /^\d+$/.test(part)) ? [0, 1, 2].map((index) => Number(parts[index] ?? 0)) : null;
}
