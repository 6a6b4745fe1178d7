import { errorText } from './errorText';
import { HttpFailure, type HttpRequest, type HttpTransport } from './HttpTransport';

interface ReplyHead {
  readonly url: string;
  readonly status: number;
  readonly reason: string;
  readonly headers: Readonly<Record<string, string>>;
}

/** Sends through the relay of the host that served this page. */
export class RelayHttpTransport implements HttpTransport {
  private secret: Promise<string> | null = null;

  constructor(private readonly callHost: typeof fetch = (path, init) => fetch(path, init)) {}

  async send(request: HttpRequest): Promise<Response> {
    try {
      let relayed = await this.relay(request);
      if (relayed.headers.get('relay-failure') === 'secret') {
        this.secret = null; // The host was started anew.
        relayed = await this.relay(request);
      }
      return await unpack(relayed);
    } catch (error) {
      if (error instanceof HttpFailure) throw error;
      const name = error instanceof Error ? error.name : '';
      if (name === 'AbortError') throw error;
      const kind = name === 'TimeoutError' ? 'timeout' : 'network';
      throw new HttpFailure(kind, errorText(error));
    }
  }

  private async relay({ method, url, headers, purpose, body, signal }: HttpRequest): Promise<Response> {
    this.secret ??= this.fetchSecret();
    const secret = await this.secret.catch((error) => {
      this.secret = null;
      throw error;
    });
    const wanted = encodeURIComponent(JSON.stringify({ method, url, headers, purpose }));
    return this.callHost('/relay', {
      method: 'POST',
      headers: { 'relay-secret': secret, 'relay-request': wanted },
      body: body ?? null,
      signal: signal ?? null,
    });
  }

  private async fetchSecret(): Promise<string> {
    const reply = await this.callHost('/relay', { cache: 'no-store' });
    if (!reply.ok) throw await failureIn(reply);
    return reply.text();
  }
}

async function unpack(relayed: Response): Promise<Response> {
  const packed = relayed.headers.get('relay-reply');
  if (packed === null) throw await failureIn(relayed);
  const { url, status, reason, headers }: ReplyHead = JSON.parse(decodeURIComponent(packed));
  const hasBody = ![204, 205, 304].includes(status);
  const reply = new Response(hasBody ? relayed.body : null, { status, statusText: reason, headers });
  return Object.defineProperty(reply, 'url', { value: url });
}

/** What a server in front of the host answers, like a login page, is not the relay's: the host is out of reach. */
async function failureIn(relayed: Response): Promise<HttpFailure> {
  const kind = relayed.headers.get('relay-failure');
  if (!kind) return new HttpFailure('network', 'The host does not answer.');
  const isKnown = kind === 'timeout' || kind === 'certificate' || kind === 'refused';
  return new HttpFailure(isKnown ? kind : 'noServer', await relayed.text());
}
