import { parseTime, type Time } from '#platform';

/** How the names of backup files begin tells who made them; the second ones are those of earlier versions. */
export const backupPrefixes = {
  manual: ['corvelin_backup'],
  snapshot: ['corvelin_autobackup', 'corvelin_cards_autobackup'],
  export: ['corvelin_autoexport', 'corvelin_cards_autoexport'],
} as const;

const endings = ['.cvbackup', '.json'];

export function isBackupName(name: string, prefixes: readonly string[]): boolean {
  const ending = endings.find((each) => name.toLowerCase().endsWith(each));
  return ending !== undefined && prefixes.some((prefix) => name.startsWith(prefix));
}

/** When a backup was made; null when its name does not tell. */
export function backupTime(name: string): Time | null {
  const [, date, hours, minutes, seconds] = /_(\d{8})_(\d\d)(\d\d)(\d\d)/.exec(name) ?? [];
  return date ? parseTime(`${date.replace(/^(....)(..)/, '$1-$2-')}T${hours}:${minutes}:${seconds}`) : null;
}

/** By the time in the names: what stands before it differs between versions. */
export function newestFirst(names: readonly string[]): readonly string[] {
  const timeOf = (name: string) => backupTime(name)?.micros ?? 0;
  return names.toSorted((one, other) => timeOf(other) - timeOf(one) || (one < other ? 1 : -1));
}
