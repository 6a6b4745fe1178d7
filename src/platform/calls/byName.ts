/** An object that makes each of its members when it is asked for. */
export function byName(get: (name: string) => unknown): object {
  // A promise that gives this object looks for `then` on it.
  return new Proxy({}, { get: (_, name) => (typeof name === 'string' && name !== 'then' ? get(name) : undefined) });
}
