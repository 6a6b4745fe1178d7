/** What a native shell around the app does for it. Each channel has methods of its own. */
export interface NativeChannel {
  /** False in a browser, where nothing answers. */
  isSupported(): boolean;
  invoke(channel: string, method: string, values?: NativeValues): Promise<NativeAnswer>;
  /** Answers what the shell calls in the app. Gives the function that ends it. */
  serve(channel: string, answer: (method: string, values: unknown) => Promise<unknown>): () => void;
}

export type NativeValues = Readonly<Record<string, unknown>>;

/** A failure is an answer, too: it reaches another thread whole. */
export type NativeAnswer = { readonly result: unknown } | { readonly error: NativeError };

export interface NativeError {
  readonly code: string;
  readonly message: string | null;
  readonly details: unknown;
}
