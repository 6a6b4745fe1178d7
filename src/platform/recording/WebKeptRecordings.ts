import { IndexedTable } from '../database/IndexedTable';
import type { KeptRecording, KeptRecordings, RecordingKeeper } from './KeptRecordings';

interface Piece<Details> {
  readonly id: string;
  /** iPhones keep the bytes of a `Blob` apart from its record, and may lose them. Earlier versions stored such ones. */
  readonly content: ArrayBuffer | Blob;
  readonly type: string;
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
    let hasAll = true;
    let written = Promise.resolve();
    return {
      keep: (content, details) => {
        if (isOver) return;
        const key = [id, count++];
        const write = async () => {
          const piece: Piece<Details> = { id, content: await content.arrayBuffer(), type: content.type, details };
          await this.table.run('readwrite', (table) => [table.put(piece, key)]);
        };
        written = written.then(write).catch((error) => {
          hasAll = false;
          console.warn('A piece of the recording is only in memory.', error);
        });
      },
      hasAll: async () => {
        await written;
        return hasAll;
      },
      end: async () => {
        isOver = true;
        await written;
        if (count > 0) await this.remove(id).catch((error) => console.warn('The next start removes it.', error));
      },
    };
  }

  async list(): Promise<readonly KeptRecording<Details>[]> {
    const [pieces] = await this.table.run('readonly', (table) => [table.getAll()]);
    const recordings = new Map<string, KeptRecording<Details> | null>();
    for (const piece of pieces as readonly Piece<Details>[]) {
      const { id, details } = piece;
      const before = recordings.get(id);
      if (id.endsWith(thisRun) || before === null) continue;
      const next = await contentOf(piece);
      if (!next && before) continue;
      const content = next && new Blob(before ? [before.content, next] : [next], { type: next.type });
      recordings.set(id, content && { id, content, details }); // Without its beginning, nothing of it plays.
    }
    return [...recordings.values()].filter((recording) => recording !== null).filter(({ content }) => content.size > 0);
  }

  async remove(id: string): Promise<void> {
    const pieces = IDBKeyRange.bound([id], [id, Number.POSITIVE_INFINITY]);
    await this.table.run('readwrite', (table) => [table.delete(pieces)]);
  }
}

/** Null when the browser has lost it. */
async function contentOf({ content, type }: Piece<unknown>): Promise<Blob | null> {
  if (!(content instanceof Blob)) return new Blob([content], { type });
  const bytes = await content.arrayBuffer().catch(() => null);
  return bytes && new Blob([bytes], { type: content.type });
}
