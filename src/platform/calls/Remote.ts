// biome-ignore lint/suspicious/noExplicitAny: only `any` accepts methods with every kind of argument.
type Method = (...values: any[]) => unknown;

/** What another thread offers: the same methods, each giving a promise. */
export type Remote<Api> = {
  readonly [Name in keyof Api as Api[Name] extends Method ? Name : never]: Api[Name] extends (
    ...values: infer Values
  ) => infer Result
    ? (...values: Values) => Promise<Awaited<Result>>
    : never;
};

/** Several such objects by name. Calls to one are done in order with calls to the others. */
export type Remotes<Apis> = { readonly [Name in keyof Apis]: Remote<Apis[Name]> };

/** The messages between `callRemote` and `serveCalls`. */
export interface Call {
  readonly id: number;
  readonly target: string;
  readonly method: string;
  readonly values: readonly unknown[];
}

export type Answer =
  /** The beginning of a long list, whose end is the result or a field of it. */
  | { readonly id: number; readonly part: readonly unknown[]; readonly field: string | null }
  | { readonly id: number; readonly result: unknown }
  | { readonly id: number; readonly error: { readonly name: string; readonly message: string } }
  | { readonly notice: unknown };

/** A worker, the inside of one, or one end of a channel. */
export interface CallPort {
  postMessage(message: unknown, options?: { readonly transfer: Transferable[] }): void;
  // biome-ignore lint/suspicious/noExplicitAny: each kind of port names itself as `this`.
  onmessage: ((this: any, event: MessageEvent) => unknown) | null;
}
