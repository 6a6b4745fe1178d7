/** A table in the browser's own database, for what only that can keep: keys that nobody can read out, folders. */
export class IndexedTable {
  constructor(
    private readonly databaseName: string,
    private readonly tableName: string,
  ) {}

  /** Does all requests or none of them, and gives their results. */
  async run(
    mode: IDBTransactionMode,
    work: (table: IDBObjectStore) => readonly IDBRequest[],
  ): Promise<readonly unknown[]> {
    const database = await this.open();
    try {
      return await new Promise((resolve, reject) => {
        const transaction = database.transaction(this.tableName, mode);
        const requests = work(transaction.objectStore(this.tableName));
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
      request.onupgradeneeded = () => request.result.createObjectStore(this.tableName);
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    });
  }
}
