import { createPrivateKey, generateKeyPairSync, type JsonWebKey } from 'node:crypto';
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';

const mostPhones = 200;
/** Every start of the app tells its times anew. A phone that has been silent for longer is likely to be gone for good. */
const longestSilence = 180 * 24 * 60 * 60_000;

export interface Phone {
  /** Where its push service takes messages for it. */
  readonly address: string;
  /** When it is to be woken, by the clock of this host, ascending. */
  times: readonly number[];
  readonly toldAt: number;
  /** While it is being woken, and after a failure. */
  waitsUntil?: number;
  /** Attempts in a row that its push service did not take. */
  failures?: number;
}
interface Stored {
  /** Each phone lets only the holder of this key wake it. */
  readonly key: JsonWebKey;
  readonly phones: readonly Phone[];
  /** Addresses that lead nowhere any more. Their phones may not know it. */
  readonly gone: readonly string[];
}

/** The phones that are to be woken. They survive a restart of the host in `file`; null keeps them in memory. */
export class PhoneList {
  readonly key: JsonWebKey;
  /** The one that has been silent the longest comes first. */
  private readonly phones: Map<string, Phone>;
  private gone: readonly string[];

  constructor(private readonly file: string | null) {
    const stored = file && existsSync(file) ? readStored(file) : null;
    this.key = stored?.key ?? generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey.export({ format: 'jwk' });
    this.phones = new Map(stored?.phones.map((phone) => [phone.address, phone]));
    this.gone = stored?.gone ?? [];
    if (!stored) this.store();
  }

  get all(): readonly Phone[] {
    return [...this.phones.values()];
  }

  /** False when others need all places. */
  add(phone: Phone): boolean {
    const [first] = this.phones.values();
    if (first && this.phones.size >= mostPhones) {
      if (first.toldAt > phone.toldAt - longestSilence) return false;
      this.phones.delete(first.address);
    }
    this.phones.set(phone.address, phone);
    return true;
  }

  remove(address: string): void {
    this.phones.delete(address);
  }

  has(phone: Phone): boolean {
    return this.phones.get(phone.address) === phone;
  }

  /** Its push service forgot this phone, which has to ask there for a new address. */
  lose(address: string): void {
    this.phones.delete(address);
    this.gone = [...this.gone, address].slice(-mostPhones);
  }

  isLost(address: string): boolean {
    return this.gone.includes(address);
  }

  /** As a whole or not at all. */
  store(): void {
    if (!this.file) return;
    const stored: Stored = { key: this.key, phones: this.all, gone: this.gone };
    try {
      writeFileSync(`${this.file}.new`, JSON.stringify(stored), { mode: 0o600, flush: true });
      renameSync(`${this.file}.new`, this.file);
    } catch (error) {
      console.error('After the next start of this host, phones sleep until their app is opened:', error);
    }
  }
}

function readStored(file: string): Stored | null {
  try {
    const { key, phones, gone }: Stored = JSON.parse(readFileSync(file, 'utf8'));
    createPrivateKey({ key, format: 'jwk' });
    const isWhole = phones.every(({ address, times }) => URL.canParse(address) && times.every(Number.isFinite));
    if (isWhole && Array.isArray(gone)) return { key, phones, gone };
    throw new Error('Something is missing in it.');
  } catch (error) {
    console.error(`${file} cannot be read. Phones sleep until their app is opened:`, error);
    return null;
  }
}
