import type { CredentialStore } from './CredentialStore';

const storeName = 'credentials';
const keyName = ' key'; // No secret has a name that begins with a blank.

interface Sealed {
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly data: ArrayBuffer;
}

/** Beside the notes' database, so that neither a backup nor a copy of the settings holds a password. */
export class WebCredentialStore implements CredentialStore {
  constructor(private readonly databaseName = 'credentials') {}

  async read(name: string): Promise<string | null> {
    const [key, sealed] = await this.run('readonly', (store) => [store.get(keyName), store.get(name)]);
    if (!key || !sealed) return null;
    const { iv, data } = sealed as Sealed;
    return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key as CryptoKey, data));
  }

  async write(name: string, secret: string): Promise<void> {
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const data = await crypto.subtle.encrypt(
      { name: 'AES-GCM', iv },
      await this.ensureKey(),
      new TextEncoder().encode(secret),
    );
    await this.run('readwrite', (store) => [store.put({ iv, data } satisfies Sealed, name)]);
  }

  async remove(name: string): Promise<void> {
    await this.run('readwrite', (store) => [store.delete(name)]);
  }

  private async ensureKey(): Promise<CryptoKey> {
    const [stored] = await this.run('readonly', (store) => [store.get(keyName)]);
    if (stored) return stored as CryptoKey;
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
    // Another write may have made one meanwhile; the first stays.
    await this.run('readwrite', (store) => [store.add(fresh, keyName)]).catch(() => {});
    const [key] = await this.run('readonly', (store) => [store.get(keyName)]);
    return key as CryptoKey;
  }

  private async run(
    mode: IDBTransactionMode,
    work: (store: IDBObjectStore) => readonly IDBRequest[],
  ): Promise<readonly unknown[]> {
    const database = await this.open();
    try {
      return await new Promise((resolve, reject) => {
        const transaction = database.transaction(storeName, mode);
        const requests = work(transaction.objectStore(storeName));
        transaction.oncomplete = () => resolve(requests.map(({ result }) => result));
        transaction.onabort = () => reject(transaction.error);
      });
    } finally {
      database.close();
    }
  }

  private open(): Promise<IDBDatabase> {
    return new Promise((resolve, reject) => {
      const request = indexedDB.open(this.databaseName, 1);
      request.onupgradeneeded = () => request.result.createObjectStore(storeName);
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    });
  }
}
