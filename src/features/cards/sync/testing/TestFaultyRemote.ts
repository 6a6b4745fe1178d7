import { RemoteFailure, type SyncRemote } from '../remote/SyncRemote';

export const remoteFaults = ['offline', 'answerLost', 'busy', 'halfWritten'] as const;
export type RemoteFault = (typeof remoteFaults)[number];

/** For tests: the way to a server on which one request goes wrong. */
export class TestFaultyRemote implements SyncRemote {
  private held: { requestsBefore: number; readonly hold: (request: () => Promise<unknown>) => void } | null = null;
  private fault: { readonly kind: RemoteFault; requestsBefore: number } | null = null;

  constructor(private readonly server: SyncRemote) {}

  failAfter(requestsBefore: number, kind: RemoteFault): void {
    this.fault = { kind, requestsBefore };
  }

  /**
   * The request after so many others stays under way: the first function resolves when it does, the second lets it reach
   * the server. Nobody hears the answer.
   */
  holdAfter(requestsBefore: number): { readonly held: Promise<void>; readonly arrive: () => Promise<void> } {
    let request: (() => Promise<unknown>) | null = null;
    const held = new Promise<void>((resolve) => {
      this.held = {
        requestsBefore,
        hold: (late) => {
          request = late;
          resolve();
        },
      };
    });
    const arrive = async () => void (await request?.().catch(() => {}));
    return { held, arrive };
  }

  heal(): void {
    this.held = null;
    this.fault = null;
  }

  list = (folder: string) => this.pass(() => this.server.list(folder));
  find = (path: string) => this.pass(() => this.server.find(path));
  read: SyncRemote['read'] = (path, options) => this.pass(() => this.server.read(path, options));
  delete = (path: string) => this.pass(() => this.server.delete(path));
  makeFolder = (path: string) => this.pass(() => this.server.makeFolder(path));
  write: SyncRemote['write'] = (path, content, ifTag) =>
    this.pass(
      () => this.server.write(path, content, ifTag),
      () => this.server.write(path, content.slice(0, 40) as typeof content, ifTag),
    );

  private async pass<T>(request: () => Promise<T>, writeHalf = request): Promise<T> {
    const { fault, held } = this;
    if (held && held.requestsBefore-- === 0) {
      held.hold(request);
      return new Promise(() => {});
    }
    if (!fault || fault.requestsBefore-- > 0) return request();
    this.fault = null;
    if (fault.kind === 'answerLost') await request();
    if (fault.kind === 'halfWritten') await writeHalf();
    throw new RemoteFailure(fault.kind === 'busy' ? 'later' : 'offline', fault.kind);
  }
}
