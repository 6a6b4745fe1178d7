import { signal } from '@preact/signals';

const name = 'store';
const patienceMillis = 5000;

interface Closable {
  close(): Promise<void>;
}

/**
 * Lets one tab at a time hold the store. The others wait in line, go on when the owner closes, and can take over: the
 * owner then closes its store first, so nothing is lost.
 */
export class StoreOwnership<Store extends Closable> {
  readonly place = signal<'asking' | 'here' | 'elsewhere'>('asking');
  /** The open store; null while it opens, after an error, and while another tab has it. */
  readonly store = signal<Store | null>(null);
  readonly openError = signal<unknown>(null);

  private readonly tabs = new BroadcastChannel(name);
  private opening: Promise<void> | null = null;
  private leaveLine = new AbortController();
  private release = () => {};

  constructor(private readonly openStore: () => Promise<Store>) {
    this.tabs.onmessage = () => this.giveWay();
  }

  /** Takes the store when no other tab has it, otherwise waits in line for it. */
  start(): void {
    this.request({ ifAvailable: true });
  }

  takeOver(): void {
    this.tabs.postMessage('take over');
    setTimeout(() => {
      // A frozen tab does not answer.
      if (this.place.value === 'elsewhere') this.request({ steal: true });
    }, patienceMillis);
  }

  /** Tries again after `openError`. */
  retry(): Promise<void> {
    this.opening ??= this.open().finally(() => {
      this.opening = null;
    });
    return this.opening;
  }

  private async open(): Promise<void> {
    this.openError.value = null;
    try {
      this.store.value ??= await this.openStore();
    } catch (error) {
      this.openError.value = error;
    }
  }

  private async close(): Promise<void> {
    await this.opening;
    const store = this.store.value;
    this.store.value = null;
    this.place.value = 'elsewhere';
    await store?.close();
  }

  private request(options: LockOptions): void {
    const held = navigator.locks.request(name, options, (lock) => (lock ? this.hold() : this.waitInLine()));
    held.catch(() => {
      // The place in line was given up, or another tab took the store by force.
      if (this.place.value === 'here') void this.close().finally(() => this.waitInLine());
    });
  }

  private hold(): Promise<void> {
    this.leaveLine.abort();
    this.place.value = 'here';
    void this.retry();
    return new Promise((resolve) => {
      this.release = resolve;
    });
  }

  private waitInLine(): void {
    this.place.value = 'elsewhere';
    this.leaveLine = new AbortController();
    this.request({ signal: this.leaveLine.signal });
  }

  /** Another tab wants the store: it is already in line, and everyone else goes behind it. */
  private async giveWay(): Promise<void> {
    this.leaveLine.abort();
    if (this.place.value === 'here') await this.close().catch(() => {});
    this.waitInLine();
    this.release();
  }
}
