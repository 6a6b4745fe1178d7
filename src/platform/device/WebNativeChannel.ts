import type { NativeAnswer, NativeChannel, NativeError, NativeValues } from './NativeChannel';

/** What a native shell puts on the page as `corvelinShell` before the app starts. Browsers have none. */
interface NativeShell {
  /** Rejects with a `NativeError`. */
  invoke(channel: string, method: string, values?: NativeValues): Promise<unknown>;
  /** The app sets it; the shell calls it. */
  onCall?: (channel: string, method: string, values: unknown) => Promise<unknown>;
}

export class WebNativeChannel implements NativeChannel {
  private readonly shell = (globalThis as { readonly corvelinShell?: NativeShell }).corvelinShell;
  private readonly served = new Map<string, (method: string, values: unknown) => Promise<unknown>>();

  isSupported(): boolean {
    return this.shell !== undefined;
  }

  async invoke(channel: string, method: string, values?: NativeValues): Promise<NativeAnswer> {
    if (!this.shell) return { error: { code: 'unsupported', message: 'Not supported in a browser', details: null } };
    try {
      return { result: await this.shell.invoke(channel, method, values) };
    } catch (error) {
      const { code, message, details } = Object(error) as Partial<NativeError>;
      return { error: { code: String(code ?? 'error'), message: message ?? null, details: details ?? null } };
    }
  }

  serve(channel: string, answer: (method: string, values: unknown) => Promise<unknown>): () => void {
    this.served.set(channel, answer);
    if (this.shell) {
      this.shell.onCall = async (called, method, values) => {
        const answer = this.served.get(called);
        if (!answer) throw new Error(`Not implemented: ${method} on ${called}`);
        return answer(method, values);
      };
    }
    return () => void this.served.delete(channel);
  }
}
