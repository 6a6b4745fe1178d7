import { byName } from './byName';
import type { Remote } from './Remote';

/** An object that is loaded with the first call. Where that fails, the next call tries it again. */
export function whenNeeded<Api extends object>(load: () => Promise<Api>): Remote<Api> {
  let loading: Promise<Api> | null = null;
  const open = () => {
    loading ??= load().catch((error) => {
      loading = null;
      throw error;
    });
    return loading;
  };
  return byName((name) => async (...values: unknown[]) => {
    const api = (await open()) as Record<string, (...values: unknown[]) => unknown>;
    return api[name]?.(...values);
  }) as Remote<Api>;
}
