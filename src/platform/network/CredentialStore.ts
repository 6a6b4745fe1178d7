/** Passwords, encrypted on this device with a key that nobody can read out. They never reach settings or backups. */
export interface CredentialStore {
  read(name: string): Promise<string | null>;
  write(name: string, secret: string): Promise<void>;
  remove(name: string): Promise<void>;
}
