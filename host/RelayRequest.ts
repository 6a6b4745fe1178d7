/** What the page asks the relay to send. */
export interface RelayRequest {
  readonly method: string;
  readonly url: URL;
  readonly headers: Readonly<Record<string, string>>;
  /** False keeps the request, and where it is sent on to, away from private networks and this machine. */
  readonly mayBePrivate: boolean;
}

/** These belong to one connection and are made anew for the next. */
const connectionHeaders =
  /^(connection|content-length|expect|host|keep-alive|proxy-.*|te|trailer|transfer-encoding|upgrade)$/i;

/** Gives a text that says why the request is refused when it is. */
export function readRelayRequest(header: unknown): RelayRequest | string {
  let given: Partial<Record<string, unknown>> | null;
  try {
    given = JSON.parse(decodeURIComponent(String(header)));
  } catch {
    return 'The request cannot be read.';
  }
  const method = String(given?.method);
  const url = URL.canParse(String(given?.url)) ? new URL(String(given?.url)) : null;
  const mayBePrivate = given?.purpose === 'userServer';
  if (url?.protocol !== 'http:' && url?.protocol !== 'https:') return 'Only http and https addresses are reached.';
  if (!/^[A-Z]+$/.test(method) || method === 'CONNECT') return `${method} is not sent on.`;
  const isForServer = mayBePrivate || given?.purpose === 'internetServer';
  if (!isForServer && method !== 'GET' && method !== 'HEAD') return 'A link preview only reads.';
  const headers = Object.entries(Object(given?.headers)).filter(([name]) => !connectionHeaders.test(name));
  return {
    method,
    url,
    headers: Object.fromEntries(headers.map(([name, value]) => [name, String(value)])),
    mayBePrivate,
  };
}
