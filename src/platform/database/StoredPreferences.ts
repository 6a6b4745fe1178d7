import { batch, type Signal, signal } from '@preact/signals';
import type { PreferenceChanges, PreferenceValue } from './Preferences';
import { TypedPreferences } from './TypedPreferences';

/**
 * The settings in the page's memory; every write goes on to the store at once. Components and computed values that read
 * a setting follow its changes.
 */
export class StoredPreferences extends TypedPreferences {
  private readonly stored: Map<string, PreferenceValue>;
  private readonly observed = new Map<string, Signal<PreferenceValue | null>>();
  private readonly revision = signal(0);
  private readonly unconfirmed = new Map<string, number>();

  constructor(
    entries: ReadonlyMap<string, PreferenceValue>,
    private readonly store: (changes: PreferenceChanges) => Promise<void>,
  ) {
    super();
    this.stored = new Map(entries);
  }

  /** Takes over what the store changed by itself. */
  applyStoredChanges(changes: PreferenceChanges): void {
    // A value written here meanwhile is on its way and newer.
    this.keep(new Map([...changes].filter(([key]) => !this.unconfirmed.has(key))));
  }

  entries(prefix: string): ReadonlyMap<string, PreferenceValue> {
    this.revision.value;
    return new Map([...this.stored].filter(([key]) => key.startsWith(prefix)));
  }

  change(changes: PreferenceChanges): void {
    this.keep(changes);
    for (const key of changes.keys()) this.unconfirmed.set(key, (this.unconfirmed.get(key) ?? 0) + 1);
    void this.store(changes).finally(() => {
      for (const key of changes.keys()) {
        const rest = (this.unconfirmed.get(key) ?? 1) - 1;
        if (rest) this.unconfirmed.set(key, rest);
        else this.unconfirmed.delete(key);
      }
    });
  }

  protected read(key: string): PreferenceValue | null {
    const entry = this.observed.get(key) ?? signal(this.stored.get(key) ?? null);
    this.observed.set(key, entry);
    return entry.value;
  }

  protected write(key: string, value: PreferenceValue | null): void {
    this.change(new Map([[key, value]]));
  }

  private keep(changes: PreferenceChanges): void {
    batch(() => {
      for (const [key, value] of changes) {
        if (value) this.stored.set(key, value);
        else this.stored.delete(key);
        const entry = this.observed.get(key);
        if (entry) entry.value = value;
      }
      this.revision.value = this.revision.peek() + 1;
    });
  }
}
