import type { ReadonlySignal } from '@preact/signals';

/** The one source of the app coming and going. */
export interface Lifecycle {
  /** False while the user looks at another app, the screen is off, or the page is about to end. */
  readonly isInForeground: ReadonlySignal<boolean>;
}
