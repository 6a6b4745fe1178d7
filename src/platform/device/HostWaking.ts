import { enterHost, type HostEntry } from '../network/enterHost';
import { mostMoments } from './Notifications';

const limitMillis = 30_000;

/** The browser has no push service or does not reach it, or the host wakes no more phones. Asking again soon is no use. */
export class WakingRefusal extends Error {}

/** Lets the host wake this phone, by way of the browser's push service. Both learn the times alone. */
export class HostWaking {
  /** What let the latest request in. */
  private entry: HostEntry | null = null;

  /** After this, times are told in one message, and who has set a reminder may close the app in the next moment. */
  async prepare(): Promise<void> {
    this.entry = await enterHost();
  }

  /** In place of all moments that were told before. They ascend, with commas between them. */
  async tell(pushManager: PushManager, moments: string, oldAddress?: string): Promise<void> {
    const subscription = await pushManager.getSubscription();
    if (!subscription && !moments) return;
    let reply = await this.send(subscription, moments, oldAddress);
    if (reply.status === 409) {
      // The host has another key than the one that may write to this phone.
      await subscription?.unsubscribe();
      const key = await reply.text();
      // Asked by page and service worker at once, some push services give two addresses, and one leads nowhere.
      const fresh = await navigator.locks.request('push-address', () => subscribe(pushManager, key));
      reply = await this.send(fresh, moments, subscription?.endpoint ?? oldAddress);
    }
    if (reply.headers.get('relay-failure') === 'refused') throw new WakingRefusal(await reply.text());
    if (reply.status !== 204) throw new Error(`The host answers ${reply.status}`);
  }

  private async send(
    subscription: PushSubscription | null,
    moments: string,
    oldAddress: string | undefined,
  ): Promise<Response> {
    const address = subscription?.endpoint ?? '';
    const post = ({ headers, credentials }: HostEntry) => {
      const now = Date.now(); // The clocks of phone and host may differ.
      const delays = moments ? moments.split(',', mostMoments).map((at) => Number(at) - now) : [];
      const body = JSON.stringify({ key: keyOf(subscription), address, oldAddress, delays });
      const signal = AbortSignal.timeout(limitMillis);
      return fetch('/relay?wake', { method: 'POST', headers, credentials, body, signal, keepalive: true });
    };
    const reply = this.entry && (await post(this.entry));
    if (reply?.status === 204 || reply?.status === 409) return reply;
    // The host was started anew, or a server in front wants another login.
    this.entry = await enterHost();
    return post(this.entry);
  }
}

async function subscribe(pushManager: PushManager, applicationServerKey: string): Promise<PushSubscription> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(reject, limitMillis, new Error('The push service does not answer'));
  });
  try {
    return await Promise.race([pushManager.subscribe({ userVisibleOnly: true, applicationServerKey }), limit]);
  } catch (cause) {
    throw new WakingRefusal(String(cause), { cause });
  } finally {
    clearTimeout(timer);
  }
}

function keyOf(subscription: PushSubscription | null): string {
  const bytes = new Uint8Array(subscription?.options.applicationServerKey ?? new ArrayBuffer(0));
  const text = btoa(String.fromCharCode(...bytes));
  return text.replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');
}
