import { signal } from '@preact/signals';

declare global {
  /** What `firstFrame.js` began: a request for the lock that only lacks its work. Gives the end of that work. */
  var earlyStoreLock: ((work: LockGrantedCallback<Promise<void> | void>) => Promise<void>) | undefined;
}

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
  /** The tab that has the store was asked for it, and may take some seconds to answer. */
  readonly isTakingOver = signal(false);

  private readonly tabs = new BroadcastChannel(name);
  private opening: Promise<void> | null = null;
  private leaveLine = new AbortController();
  private release = () => {};
  private forceTimer: ReturnType<typeof setTimeout> | undefined;

  /** `explainError` gives what `openError` shows. */
  constructor(
    private readonly openStore: () => Promise<Store>,
    private readonly explainError: (error: unknown) => unknown = (error) => error,
  ) {
    this.tabs.onmessage = () => this.giveWay();
  }

  /** Takes the store when no other tab has it, otherwise waits in line for it. */
  start(): void {
    this.request({ ifAvailable: true });
  }

  takeOver(): void {
    this.isTakingOver.value = true;
    this.tabs.postMessage('take over');
    // A frozen tab does not answer.
    this.forceTimer = setTimeout(() => this.request({ steal: true }), patienceMillis);
  }

  /** Tries again after `openError`. */
  retry(): void {
    this.openError.value = null;
    if (this.place.value === 'here') this.opening ??= this.open();
    else this.start(); // The browser would not even say who has it.
  }

  private async open(): Promise<void> {
    await this.tryToOpen();
    this.opening = null;
  }

  private async tryToOpen(): Promise<void> {
    while (!this.store.value && this.place.value === 'here') {
      try {
        const store = await this.openStore();
        this.openError.value = null;
        this.store.value = store;
      } catch (error) {
        await this.fail(error);
        // A frozen tab that lost the store by force lets go of its files when it wakes or ends.
        if (Reflect.get(Object(error), 'name') !== 'NoModificationAllowedError') return;
      }
    }
  }

  private async fail(error: unknown): Promise<void> {
    this.openError.value = await this.explainError(error);
  }

  private async close(): Promise<void> {
    this.place.value = 'elsewhere';
    await this.opening;
    const store = this.store.value;
    this.store.value = null;
    await store?.close().catch(() => {}); // What could not be stored was reported by its own call.
  }

  private request(options: LockOptions): void {
    let isHeld = false;
    const work = (lock: Lock | null) => {
      isHeld = lock !== null;
      return isHeld ? this.hold() : this.waitInLine();
    };
    const end = globalThis.earlyStoreLock?.(work) ?? navigator.locks.request(name, options, work);
    globalThis.earlyStoreLock = undefined;
    end.catch((error) => {
      const isAbort = error instanceof DOMException && error.name === 'AbortError';
      if (!isAbort) void this.fail(error);
      // Another tab took the store by force.
      else if (isHeld && this.place.value === 'here') void this.close().then(() => this.waitInLine());
    });
  }

  private hold(): Promise<void> {
    this.endTakingOver();
    this.leaveLine.abort();
    this.place.value = 'here';
    this.retry();
    return new Promise((resolve) => {
      this.release = resolve;
    });
  }

  /** Goes to the end of the line, also from another place in it. */
  private waitInLine(): void {
    this.place.value = 'elsewhere';
    this.leaveLine.abort();
    this.leaveLine = new AbortController();
    this.request({ signal: this.leaveLine.signal });
  }

  /** The tab that wants the store is in line already; all others go behind it. */
  private async giveWay(): Promise<void> {
    this.endTakingOver();
    if (this.place.value === 'here') await this.close();
    this.waitInLine();
    this.release();
  }

  private endTakingOver(): void {
    clearTimeout(this.forceTimer);
    this.isTakingOver.value = false;
  }
}
