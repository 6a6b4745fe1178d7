import type { ClosedPlan, RepeatedNotification } from './Notifications';

/** What the service worker shows while the app is closed. The page writes it, and nobody else learns of it. */
export interface KeptReminders extends ClosedPlan {
  /** What all notifications have in common. */
  readonly look: NotificationOptions;
  /** The time zone of all times. */
  readonly zone?: string;
}

/** When the service worker showed what, by the phone's clock. */
export type RungTimes = Readonly<Record<string, number>>;

const cacheName = 'reminders';
const mostRung = 500;
const nothing: KeptReminders = { look: {}, notifications: [], moments: '', badge: { count: 0, risesAt: [] } };

export const KeptReminders = {
  timesOf({ times }: RepeatedNotification): readonly (readonly [tag: string, at: number])[] {
    if (!times) return [];
    return times.split(',').map((time) => {
      const [tag = '', at] = time.split('@');
      return [tag, Number(at)];
    });
  },

  async read(): Promise<KeptReminders> {
    return (await readFile('kept')) ?? nothing;
  },

  /** A phone without reminders is left without a trace of them. */
  async write(text: string, isEmpty: boolean): Promise<void> {
    if (!isEmpty || (await caches.has(cacheName))) await writeFile('kept', text);
  },

  async readRung(): Promise<RungTimes> {
    return (await readFile('rung')) ?? {};
  },

  /** Forgets what rang long ago, but none of these: it would ring again. */
  async writeRung(rung: RungTimes, notifications: readonly RepeatedNotification[]): Promise<void> {
    const kept = new Set(notifications.flatMap(KeptReminders.timesOf).map(([tag]) => tag));
    const latest = Object.entries(rung).sort(([, a], [, b]) => b - a);
    const needed = latest.filter(([tag], index) => index < mostRung || kept.has(tag));
    await writeFile('rung', JSON.stringify(Object.fromEntries(needed)));
  },

  async forget(): Promise<void> {
    await globalThis.caches?.delete(cacheName);
  },

  /** The page and the service worker wait for each other, so that nothing rings twice. */
  async whileAlone<Result>(work: () => Promise<Result>): Promise<Result> {
    return await navigator.locks.request(cacheName, work);
  },
};

async function readFile(name: string) {
  return (await caches.match(`/reminders/${name}`, { cacheName }))?.json();
}

async function writeFile(name: string, text: string): Promise<void> {
  await (await caches.open(cacheName)).put(`/reminders/${name}`, new Response(text));
}
