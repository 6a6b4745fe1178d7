import { IndexedTable } from '../database/IndexedTable';
import type { WidgetStore } from './WidgetStore';

/**
 * Any page of the same address can be a widget: it reads the texts in the database `home_widgets` and follows the channel
 * of that name. `{ update: KINDS }` comes there for widgets, and they send `stored` once they have written.
 */
export class WebWidgetStore implements WidgetStore {
  readonly hasHomeScreenWidgets = false; // Browsers bring only icons there.
  private readonly table = new IndexedTable('home_widgets', 'texts');

  async get(key: string): Promise<string | null> {
    const [text] = await this.table.run('readonly', (table) => [table.get(key)]);
    return typeof text === 'string' ? text : null;
  }

  async set(texts: Readonly<Record<string, string | null>>): Promise<void> {
    await this.table.run('readwrite', (table) =>
      Object.entries(texts).map(([key, text]) => (text === null ? table.delete(key) : table.put(text, key))),
    );
  }

  async change(key: string, change: (text: string | null) => string): Promise<void> {
    await this.table.run('readwrite', (table) => {
      const reading = table.get(key);
      reading.onsuccess = () => table.put(change(reading.result ?? null), key);
      return [reading];
    });
  }

  requestUpdate(kinds: readonly string[]): void {
    const channel = new BroadcastChannel('home_widgets');
    channel.postMessage({ update: kinds });
    channel.close();
  }

  listen(listener: () => void): () => void {
    const channel = new BroadcastChannel('home_widgets');
    channel.onmessage = ({ data }) => {
      if (data === 'stored') listener();
    };
    return () => channel.close();
  }
}
