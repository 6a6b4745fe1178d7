import type { Page } from '@playwright/test';

/** A page of the app's address plays the phone's home screen: its widgets read documents and note what is ticked. */
export class HomeScreen {
  constructor(private readonly page: Page) {}

  /** Null when there is no such document. */
  async read(name: string) {
    const text = await this.useTexts(`corvelin.widget.${name}.v1`, null);
    return text && JSON.parse(text);
  }

  async titles(name: string): Promise<readonly string[]> {
    const document = await this.read(name);
    return (document?.items ?? []).map(({ title }: { readonly title: string }) => title);
  }

  /** Ticks a todo that one of these widgets shows. */
  async tick(name: string, title: string): Promise<void> {
    const { items } = await this.read(name);
    const todo = items.find((item: { readonly title: string }) => item.title === title);
    await this.useTexts('corvelin.widget.pending_toggles.v1', `${todo.threadId}|${todo.id}`);
  }

  /** Gives the text; with something to add, that goes to the end of the list in it. */
  private useTexts(key: string, added: string | null): Promise<string | null> {
    return this.page.evaluate(
      ([key, added]) =>
        new Promise<string | null>((resolve, reject) => {
          const opening = indexedDB.open('home_widgets', 1);
          opening.onupgradeneeded = () => opening.result.createObjectStore('texts');
          opening.onerror = () => reject(opening.error);
          opening.onsuccess = () => {
            const transaction = opening.result.transaction('texts', 'readwrite');
            const table = transaction.objectStore('texts');
            const reading = table.get(key);
            reading.onsuccess = () => {
              if (added) table.put(JSON.stringify([...JSON.parse(reading.result ?? '[]'), added]), key);
            };
            transaction.oncomplete = () => {
              opening.result.close();
              if (added) new BroadcastChannel('home_widgets').postMessage('stored');
              resolve(reading.result ?? null);
            };
          };
        }),
      [key, added] as const,
    );
  }
}
