import { byName } from './byName';
import type { Answer, Call, CallPort, Remotes } from './Remote';

interface CallOptions<Notice> {
  readonly onNotice?: (notice: Notice) => void;
  /** Gives the error that the caller gets. */
  readonly explainError?: (error: Error) => Error;
  /** Ends the connection: open and later calls fail with the signal's reason, because no answer will come. */
  readonly signal?: AbortSignal;
}

interface WaitingCall {
  /** What has come of long lists, by the field of the result that has their end; null for the result itself. */
  readonly parts: Map<string | null, unknown[]>;
  readonly resolve: (result: unknown) => void;
  readonly reject: (error: unknown) => void;
}

/** Calls the objects that `serveCalls` offers at the other end. Calls are sent at once and answered in the order they were made. */
export function callRemote<Apis, Notice = never>(port: CallPort, options: CallOptions<Notice> = {}): Remotes<Apis> {
  const { onNotice, explainError = (error) => error, signal } = options;
  const waiting = new Map<number, WaitingCall>();
  let lastId = 0;

  port.onmessage = ({ data }: MessageEvent<Answer>) => {
    if ('notice' in data) return onNotice?.(data.notice as Notice);
    const call = waiting.get(data.id);
    if ('part' in data) {
      const beginning = call?.parts.get(data.field);
      if (beginning) beginning.push(...data.part);
      else call?.parts.set(data.field, [...data.part]);
      return;
    }
    waiting.delete(data.id);
    if ('error' in data) {
      call?.reject(explainError(Object.assign(new Error(data.error.message), { name: data.error.name })));
    } else call?.resolve(withParts(data.result, call.parts));
  };
  signal?.addEventListener('abort', () => {
    for (const call of waiting.values()) call.reject(signal.reason);
    waiting.clear();
  });

  const send = (target: string, method: string, values: readonly unknown[]) =>
    new Promise((resolve, reject) => {
      signal?.throwIfAborted();
      const call: Call = { id: ++lastId, target, method, values };
      const transfer = values.filter((value) => value instanceof MessagePort);
      port.postMessage(call, { transfer });
      waiting.set(call.id, { parts: new Map(), resolve, reject });
    });
  return byName((target) =>
    byName(
      (method) =>
        (...values: unknown[]) =>
          send(target, method, values),
    ),
  ) as Remotes<Apis>;
}

function withParts(result: unknown, parts: WaitingCall['parts']): unknown {
  const whole = parts.get(null);
  if (whole) return [...whole, ...(result as unknown[])];
  const fields = result as Record<string, unknown[]>;
  for (const [field, beginning] of parts) fields[field ?? ''] = [...beginning, ...(fields[field ?? ''] ?? [])];
  return result;
}
