import { type Browser, test as base, expect } from '@playwright/test';
import { findChromium } from '../scripts/findChromium.js';
import { Phone } from './Phone';

export { expect } from '@playwright/test';

interface PhoneOptions {
  /**
   * What the phone's clock shows at the start, like `2026-03-05T10:00+01:00`; without it, the real time.
   * Together with `serviceWorkers: 'allow'`, no page may be loaded once more.
   */
  readonly time: string | undefined;
}

interface BrowserOptions {
  /** One that can grant a page something, like its microphone; the usual one may refuse it all. */
  readonly askableBrowser: () => Promise<Browser>;
}

/**
 * A phone with nothing stored, the app open on it. `test.use()` takes `time` and the test tool's own options:
 * `permissions: ['notifications']` grants, everything else is refused; `serviceWorkers: 'allow'` lets it keep the app for
 * offline use and show notifications.
 */
export const test = base.extend<PhoneOptions & { phone: Phone; otherPhone: Phone }, BrowserOptions>({
  time: [undefined, { option: true }],
  phone: async ({ browser, askableBrowser, permissions, time }, use) => {
    await usePhone(permissions ? await askableBrowser() : browser, time, use);
  },
  otherPhone: ({ browser, time }, use) => usePhone(browser, time, use),
  askableBrowser: [
    async ({ playwright, launchOptions }, use) => {
      const executablePath = findChromium();
      let started: Promise<Browser> | undefined;
      await use(() => {
        started ??= playwright.chromium.launch({ ...launchOptions, ...(executablePath && { executablePath }) });
        return started;
      });
      await (await started)?.close();
    },
    { scope: 'worker' },
  ],
});

async function usePhone(
  browser: Browser,
  time: string | undefined,
  use: (phone: Phone) => Promise<void>,
): Promise<void> {
  const phone = await Phone.start(browser, time);
  await use(phone);
  expect(phone.errors, 'errors that nobody caught').toEqual([]);
  await phone.context.unrouteAll({ behavior: 'ignoreErrors' }); // A worker may just be loading.
  await phone.context.close();
}
