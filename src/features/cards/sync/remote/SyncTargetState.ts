import { type Clock, formatTime, type Sql } from '#platform';
import { CardsSyncV2Head } from './CardsSyncV2Head';
import { CardsSyncV2PullCursor } from './CardsSyncV2PullCursor';
import { parsedOrNull } from './remoteRecords';
import type { RemoteFile } from './SyncRemote';

/** What this device remembers of one folder on one server. */
export class SyncTargetState {
  constructor(
    private readonly sql: Sql,
    private readonly clock: Clock,
    private readonly target: string,
  ) {}

  /** What this device published last. One that cannot be read is read anew from the server. */
  get head(): CardsSyncV2Head | null {
    const row = this.sql.first('SELECT head_json FROM cards_sync_v2_local_head WHERE sync_target = ?', [this.target]);
    return row && parsedOrNull(() => CardsSyncV2Head.parse(String(row.head_json)));
  }

  saveHead(head: CardsSyncV2Head): void {
    this.sql.run('INSERT OR REPLACE INTO cards_sync_v2_local_head VALUES (?, ?, ?)', [
      this.target,
      JSON.stringify(head),
      this.clock.nowMicros(),
    ]);
  }

  /** Before it goes: the app may end meanwhile. */
  noteSent(path: string, size: number): void {
    this.sql.run('INSERT OR REPLACE INTO cards_sync_v2_sent_files VALUES (?, ?, ?)', [this.target, path, size]);
  }

  /** Whether this device sent it. Then all of its content is here, too. */
  wasSent(path: string): boolean {
    return this.sizeOfSent(path) !== null;
  }

  /** False when the server tells of another size than was sent. */
  isWhole(path: string, { size }: RemoteFile): boolean {
    const sentSize = this.sizeOfSent(path);
    return size === null || !sentSize || size === sentSize;
  }

  /**
   * The files that nobody needs since a head with one new checkpoint took the place of `before`. What got into no head, as the
   * app ended too early, is among them only the next time: a request that names it may still be on its way.
   */
  listOutdated({ baseCheckpointPath, segmentPaths }: CardsSyncV2Head): readonly string[] {
    for (const path of [...segmentPaths, baseCheckpointPath]) this.noteSent(path, 0);
    const outdated = this.sql.all('SELECT path FROM cards_sync_v2_sent_files WHERE sync_target = ? AND size = 0', [
      this.target,
    ]);
    this.sql.run('UPDATE cards_sync_v2_sent_files SET size = 0 WHERE sync_target = ? AND path <> ?', [
      this.target,
      this.head?.baseCheckpointPath ?? '',
    ]);
    return outdated.map(({ path }) => String(path));
  }

  noteDeleted(path: string): void {
    this.sql.run('DELETE FROM cards_sync_v2_sent_files WHERE sync_target = ? AND path = ?', [this.target, path]);
  }

  /** Whether this device has published everything there, and no changes elsewhere since. */
  get isBootstrapped(): boolean {
    return this.sql.first('SELECT 1 FROM cards_sync_v2_bootstrap WHERE sync_target = ?', [this.target]) !== null;
  }

  markBootstrapped(): void {
    this.sql.run('DELETE FROM cards_sync_v2_bootstrap WHERE sync_target <> ?', [this.target]);
    const now = formatTime(this.clock.now());
    this.sql.run('INSERT OR REPLACE INTO cards_sync_v2_bootstrap VALUES (?, ?)', [this.target, now]);
  }

  /** 0 when never. */
  get lastCompactedAtMicros(): number {
    const row = this.sql.first('SELECT * FROM cards_sync_v2_device_meta WHERE sync_target = ?', [this.target]);
    return Number(row?.last_compacted_at_micros ?? 0);
  }

  markCompacted(): void {
    const now = this.clock.nowMicros();
    this.sql.run('INSERT OR REPLACE INTO cards_sync_v2_device_meta VALUES (?, ?)', [this.target, now]);
  }

  /** One that cannot be read counts as none: taking in everything again changes nothing. */
  loadCursor(deviceFolder: string): CardsSyncV2PullCursor | null {
    const row = this.sql.first(
      'SELECT cursor_json FROM cards_sync_v2_pull_cursor WHERE sync_target = ? AND remote_device_folder = ?',
      [this.target, deviceFolder],
    );
    return row && parsedOrNull(() => CardsSyncV2PullCursor.parse(String(row.cursor_json)));
  }

  saveCursor(cursor: CardsSyncV2PullCursor): void {
    this.sql.run('INSERT OR REPLACE INTO cards_sync_v2_pull_cursor VALUES (?, ?, ?)', [
      this.target,
      cursor.remoteDeviceFolder,
      JSON.stringify(cursor),
    ]);
  }

  private sizeOfSent(path: string): number | null {
    const sent = this.sql.first('SELECT size FROM cards_sync_v2_sent_files WHERE sync_target = ? AND path = ?', [
      this.target,
      path,
    ]);
    return sent && Number(sent.size);
  }
}
