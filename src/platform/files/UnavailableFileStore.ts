import type { FileStore, StoredFile } from './FileStore';

/** Stands in when the files cannot be reached: the app goes on without them, and adding one fails with the reason. */
export class UnavailableFileStore implements FileStore {
  constructor(private readonly reason: unknown) {}

  has = () => false;
  size = () => null;
  read = async () => null;
  list = () => [];
  listUntouched = () => [];
  acquireUrl = async () => null;
  releaseUrl = () => {};
  remove = () => this.refuse();
  letGo = () => this.refuse();
  reconcile = () => this.refuse();
  add = (): Promise<StoredFile> => this.refuse();

  private async refuse(): Promise<never> {
    throw this.reason;
  }
}
