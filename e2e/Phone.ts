import type { Browser, BrowserContext, Page } from '@playwright/test';

/** A phone with its own storage. */
export class Phone {
  /** What went wrong in its pages without being caught. */
  readonly errors: Error[] = [];

  private constructor(
    readonly context: BrowserContext,
    /** The tab in front. */
    public page: Page,
    private readonly workerClock: WorkerClock | null,
  ) {}

  static async start(browser: Browser, time?: string): Promise<Phone> {
    const context = await browser.newContext();
    if (time) await context.clock.install({ time });
    const workerClock = time ? await WorkerClock.install(context, Date.parse(time) - Date.now()) : null;
    const phone = new Phone(context, await context.newPage(), workerClock);
    context.on('weberror', (error) => phone.errors.push(error.error()));
    await phone.page.goto('/#empty'); // Without the welcome and the first cards.
    return phone;
  }

  /** Another tab of the same browser; it becomes the one in front. */
  async openTab(): Promise<Page> {
    this.page = await this.context.newPage();
    await this.page.goto('/');
    return this.page;
  }

  /** Ends the tab in front at once, as a phone short of memory does. */
  async killTab(): Promise<void> {
    const isGone = this.page.waitForEvent('crash');
    const devTools = await this.context.newCDPSession(this.page);
    devTools.send('Page.crash').catch(() => {}); // The answer dies with the tab.
    await isGone;
    await this.page.close();
  }

  /** The user looks at another app. Test tools cannot cover a page; it hears what the system would tell it. */
  async leaveApp(): Promise<void> {
    await this.page.evaluate(() => {
      Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    });
  }

  async returnToApp(): Promise<void> {
    await this.page.evaluate(() => {
      Reflect.deleteProperty(document, 'visibilityState');
      document.dispatchEvent(new Event('visibilitychange'));
    });
  }

  /** Waits this long, and longer only while the machine is too busy to run the app's workers at all. */
  async letWorkersRun(millis: number): Promise<void> {
    await this.page.evaluate((time) => new Promise((resolve) => setTimeout(resolve, time)), millis);
    await Promise.all(this.page.workers().map((worker) => worker.evaluate(() => {})));
  }

  /** Waits until the app's own files are on the phone, then takes the network away. Needs `serviceWorkers: 'allow'`. */
  async goOffline(): Promise<void> {
    await this.page.evaluate(() => navigator.serviceWorker.ready);
    await this.context.setOffline(true);
  }

  /** What its system shows of the app. Needs `serviceWorkers: 'allow'`. */
  notifications(): Promise<{ readonly title: string; readonly body: string; readonly data: string }[]> {
    return this.page.evaluate(async () => {
      const shown = await (await navigator.serviceWorker.ready).getNotifications();
      return shown.map(({ title, body, data }) => ({ title, body, data }));
    });
  }

  /** Test tools cannot tap a notification; its service worker gets the same event from here. */
  async tapNotification(body: string): Promise<void> {
    const [worker] = this.context.serviceWorkers();
    await worker?.evaluate(async (wanted) => {
      const scope = self as unknown as ServiceWorkerGlobal;
      const shown = await scope.registration.getNotifications();
      const notification = shown.find((each) => each.body === wanted);
      scope.dispatchEvent(new scope.NotificationEvent('notificationclick', { notification }));
    }, body);
  }

  /** Lets time pass, with the timers that fall due in it. Needs the option `time`. */
  async letPass(millis: number): Promise<void> {
    await this.workerClock?.advance(millis);
    await this.context.clock.fastForward(millis);
  }

  /** And a minute, in two steps: a device that finds a reminder much too late takes itself for having slept. */
  async letAnHourPass(): Promise<void> {
    await this.letWorkersRun(1500); // Page and worker jump one after the other: nothing may be under way between them.
    await this.letPass(60 * 60_000);
    await this.letPass(60_000);
    await this.letWorkersRun(1000); // The browser forgets a notification that is asked for before it stands there.
  }
}

interface ServiceWorkerGlobal extends EventTarget {
  readonly registration: ServiceWorkerRegistration;
  readonly NotificationEvent: new (type: string, options: object) => Event;
}

/**
 * The test tool changes the clock of pages alone; workers get theirs written in front of their script. Once a service
 * worker is there, it fetches their scripts past that.
 */
class WorkerClock {
  private constructor(
    private readonly context: BrowserContext,
    private shift: number,
  ) {}

  static async install(context: BrowserContext, shift: number): Promise<WorkerClock> {
    const clock = new WorkerClock(context, shift);
    await context.route(/\/assets\/\w*Worker-[\w-]+\.js$/, async (route) => {
      const reply = await route.fetch();
      await route.fulfill({ response: reply, body: `${clock.script()}\n${await reply.text()}` });
    });
    return clock;
  }

  async advance(millis: number): Promise<void> {
    this.shift += millis;
    const workers = this.context.pages().flatMap((page) => page.workers());
    const move = (shift: number) => void Reflect.set(globalThis, 'clockShift', shift);
    await Promise.all(workers.map((worker) => worker.evaluate(move, this.shift).catch(() => {}))); // Some end with their work.
  }

  /** Some page code bears the name of a worker, too; its clock goes by the test tool. */
  private script(): string {
    return `globalThis.clockShift = ${this.shift};
      if (!globalThis.document) globalThis.Date = class extends Date {
        constructor(...parts) { parts.length ? super(...parts) : super(new.target.now()); }
        static now() { return super.now() + globalThis.clockShift; }
      };`;
  }
}
