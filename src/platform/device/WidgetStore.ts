/** What the app and its widgets on the home screen share: texts by key. Widgets cannot open the database. */
export interface WidgetStore {
  /** Whether this device can show widgets of the app at all. */
  readonly hasHomeScreenWidgets: boolean;
  get(key: string): Promise<string | null>;
  /** Stores all of them or none; null removes a text. */
  set(texts: Readonly<Record<string, string | null>>): Promise<void>;
  /** Replaces a text in one step, because widgets write too. */
  change(key: string, change: (text: string | null) => string): Promise<void>;
  /** Asks widgets of these kinds to show what is stored now. */
  requestUpdate(kinds: readonly string[]): void;
  /** Tells when a widget has stored something while the app runs. Gives the function that ends it. */
  listen(listener: () => void): () => void;
}
