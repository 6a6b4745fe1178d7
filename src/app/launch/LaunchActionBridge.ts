import type { LaunchAction } from './LaunchAction';

type Handler = (action: LaunchAction) => Promise<void>;

/** Keeps launch actions until the shell can handle them, then gives it one at a time. */
export class LaunchActionBridge {
  private readonly waiting: LaunchAction[] = [];
  private handle: Handler | null = null;
  private isHandling = false;
  private isEnded = false;

  constructor(private readonly onError: (error: unknown) => void) {}

  dispatch(action: LaunchAction | null): void {
    if (!action || this.isEnded) return;
    this.waiting.push(action);
    void this.handleWaiting();
  }

  /** Gives the function that ends it; later actions wait for the next listener. */
  listen(handle: Handler): () => void {
    this.handle = handle;
    void this.handleWaiting();
    return () => {
      if (this.handle === handle) this.handle = null;
    };
  }

  /** Drops everything from now on. */
  end(): void {
    this.isEnded = true;
  }

  private async handleWaiting(): Promise<void> {
    if (this.isHandling) return;
    this.isHandling = true;
    while (this.handle) {
      const action = this.waiting.shift();
      if (!action) break;
      await this.handle(action).catch(this.onError);
    }
    this.isHandling = false;
  }
}
