import { IndexedTable } from '../database/IndexedTable';
import type { CredentialStore } from './CredentialStore';

const keyName = ' key'; // No secret has a name that begins with a blank.

interface Sealed {
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly data: ArrayBuffer;
}

/** Beside the notes' database, so that neither a backup nor a copy of the settings holds a password. */
export class WebCredentialStore implements CredentialStore {
  private readonly table: IndexedTable;

  constructor(databaseName = 'credentials') {
    this.table = new IndexedTable(databaseName, 'credentials');
  }

  async read(name: string): Promise<string | null> {
    const [key, sealed] = await this.table.run('readonly', (table) => [table.get(keyName), table.get(name)]);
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
    await this.table.run('readwrite', (table) => [table.put({ iv, data } satisfies Sealed, name)]);
  }

  async remove(name: string): Promise<void> {
    await this.table.run('readwrite', (table) => [table.delete(name)]);
  }

  private async ensureKey(): Promise<CryptoKey> {
    const [stored] = await this.table.run('readonly', (table) => [table.get(keyName)]);
    if (stored) return stored as CryptoKey;
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
    // Another write may have made one meanwhile; the first stays.
    await this.table.run('readwrite', (table) => [table.add(fresh, keyName)]).catch(() => {});
    const [key] = await this.table.run('readonly', (table) => [table.get(keyName)]);
    return key as CryptoKey;
  }
}
