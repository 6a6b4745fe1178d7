import type { Remote } from './Remote';

/** Lets tests call an object as if it lived in another thread: it answers with promises. */
export function asRemote<Api extends object>(api: Api): Remote<Api> {
  return new Proxy(api, {
    get: (_, name) => {
      const method = Reflect.get(api, name) as (...values: unknown[]) => unknown;
      return async (...values: unknown[]) => method.apply(api, values);
    },
  }) as unknown as Remote<Api>;
}
