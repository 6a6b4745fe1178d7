import { HttpFailure } from './HttpTransport';
import { basicLogin, hostLogin } from './hostLogin';

/** All requests wait for the secret, which is told at once. On a dead line browsers themselves wait for minutes. */
const limitMillis = 15_000;

/** What lets this page's requests in. */
export interface HostEntry {
  readonly credentials: RequestCredentials;
  readonly headers: Readonly<Record<string, string>>;
}

/**
 * Asks the relay of this page's host for its secret. A server in front may want a login, which is sent from here: browsers
 * would ask for it in a window of their own, over whatever the user is writing.
 */
export async function enterHost(
  callHost: typeof fetch = (path, init) => fetch(path, init),
  login: Pick<typeof hostLogin, 'read' | 'refuse'> = hostLogin,
): Promise<HostEntry> {
  const known = await login.read().catch(() => null);
  let entry: HostEntry = { credentials: 'omit', headers: known ? { authorization: basicLogin(known) } : {} };
  const askForSecret = () =>
    callHost('/relay', { ...entry, signal: AbortSignal.timeout(limitMillis), cache: 'no-store', redirect: 'manual' });
  let reply = await askForSecret();
  if (asksForLogin(reply)) {
    if (known) await login.refuse(known); // Some servers shut out a whole household that repeats a wrong password.
    throw lackOfLogin();
  }
  if (!isOfHost(reply)) {
    entry = { ...entry, credentials: 'same-origin' }; // Perhaps a login page, which knows the browser by its cookies.
    reply = await askForSecret();
  }
  if (!reply.ok) throw await failureIn(reply);
  return { ...entry, headers: { ...entry.headers, 'relay-secret': await reply.text() } };
}

/** With this answer browsers open their window, unless they were told to send no login. */
export function asksForLogin({ status, headers }: Response): boolean {
  return status === 401 && /\bbasic\b/i.test(headers.get('www-authenticate') ?? '');
}

export function lackOfLogin(): HttpFailure {
  return new HttpFailure('hostLogin', 'The server in front of the host asks for its login.');
}

/** What a server in front of the host answers, like a login page, is not the relay's: the host is out of reach. */
export async function failureIn(relayed: Response): Promise<HttpFailure> {
  const kind = relayed.headers.get('relay-failure');
  if (!kind) return new HttpFailure('network', 'The host does not answer.');
  const isKnown = kind === 'timeout' || kind === 'certificate' || kind === 'refused';
  return new HttpFailure(isKnown ? kind : 'noServer', await relayed.text());
}

function isOfHost({ ok, headers }: Response): boolean {
  return ok ? !headers.get('content-type')?.startsWith('text/html') : headers.has('relay-failure');
}
