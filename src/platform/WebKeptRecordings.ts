import { IndexedTable } from './IndexedTable';
import type { KeptRecording, KeptRecordings, RecordingKeeper } from './KeptRecordings';

interface Piece<Details> {
  readonly id: string;
  readonly content: Blob;
  readonly details: Details;
}

/** What this run records is not left over. */
const thisRun = crypto.randomUUID();

/** In the browser's own database, because a file is there only once it was closed. */
export class WebKeptRecordings<Details> implements KeptRecordings<Details> {
  private readonly table = new IndexedTable('recordings', 'pieces');

  begin(): RecordingKeeper<Details> {
    const id = `${Date.now()} ${thisRun}`;
    let count = 0;
    let isOver = false;
    let written = Promise.resolve();
    return {
      keep: (content, details) => {
        if (isOver) return;
        const key = [id, count++];
        const piece: Piece<Details> = { id, content, details };
        written = written
          .then(() => this.table.run('readwrite', (table) => [table.put(piece, key)]))
          .then(() => {})
          .catch((error) => console.warn('A piece of the recording is only in memory.', error));
      },
      end: async () => {
        isOver = true;
        await written;
        if (count > 0) await this.remove(id);
      },
    };
  }

  async list(): Promise<readonly KeptRecording<Details>[]> {
    const [pieces] = await this.table.run('readonly', (table) => [table.getAll()]);
    const recordings = new Map<string, KeptRecording<Details>>();
    for (const { id, content, details } of pieces as readonly Piece<Details>[]) {
      if (id.endsWith(thisRun)) continue;
      const before = recordings.get(id)?.sound;
      const sound = new Blob(before ? [before, content] : [content], { type: content.type });
      recordings.set(id, { id, sound, details });
    }
    return [...recordings.values()];
  }

  async remove(id: string): Promise<void> {
    const pieces = IDBKeyRange.bound([id], [id, Number.POSITIVE_INFINITY]);
    await this.table.run('readwrite', (table) => [table.delete(pieces)]);
  }
}
