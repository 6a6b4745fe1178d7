import { type FileFolder, hourMillis, minuteMillis, parseTime, type Time } from '#platform';
import { isBackupName } from './backupNames';

/** A backup as its folder shows it, before anybody looks into it. */
export interface BackupFile {
  readonly name: string;
  /** When it was made; null when its name does not tell. */
  readonly time: Time | null;
}

const quarterMicros = 1000 * 15 * minuteMillis;
/** No two time zones are further apart. */
const farthestZonesMicros = 1000 * 26 * hourMillis;

export const BackupFile = {
  /**
   * The name tells the clock on the wall of where it was made. Which time zone that was shows in when the file was written, as
   * long as nobody has copied it since.
   */
  of(name: string, writtenMillis = 0): BackupFile {
    const [, date, hours, minutes, seconds] = /_(\d{8})_(\d\d)(\d\d)(\d\d)/.exec(name) ?? [];
    const time = date ? parseTime(`${date.replace(/^(....)(..)/, '$1-$2-')}T${hours}:${minutes}:${seconds}`) : null;
    if (!time) return { name, time };
    const apart = 1000 * writtenMillis - time.micros;
    const zones = Math.abs(apart) > farthestZonesMicros ? 0 : Math.round(apart / quarterMicros) * quarterMicros;
    return { name, time: { ...time, micros: time.micros + zones } };
  },

  /** The newest first, whatever the versions that made them called them. */
  async list(folder: Pick<FileFolder, 'list' | 'read'>, prefixes: readonly string[]): Promise<readonly BackupFile[]> {
    const names = (await folder.list()).filter((name) => isBackupName(name, prefixes));
    const files = await Promise.all(
      names.map(async (name) => BackupFile.of(name, (await folder.read(name).catch(() => null))?.lastModified)),
    );
    const microsOf = ({ time }: BackupFile) => time?.micros ?? 0;
    return files.sort((one, other) => microsOf(other) - microsOf(one) || (one.name < other.name ? 1 : -1));
  },
};
