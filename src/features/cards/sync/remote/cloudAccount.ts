import { signal } from '@preact/signals';

interface CloudAccount {
  /** In the shell's words: `available`, `no_account`, … */
  readonly status: string;
  /** Where the user signs in, makes room or gives rights. */
  readonly openSettings: () => void;
}

/** The user's account in the platform's cloud; null where no native shell leads there. */
export const cloudAccount = signal<CloudAccount | null>(null);
