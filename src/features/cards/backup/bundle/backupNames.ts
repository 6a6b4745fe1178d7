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
