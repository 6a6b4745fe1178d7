import { type Browser, test as base, expect } from '@playwright/test';
import { Phone } from './Phone';

export { expect } from '@playwright/test';

interface PhoneOptions {
  /**
   * What the phone's clock shows at the start, like `2026-03-05T10:00+01:00`; without it, the real time.
   * Together with `serviceWorkers: 'allow'`, no page may be loaded once more.
   */
  readonly time: string | undefined;
}

/**
 * A phone with nothing stored, the app open on it. `test.use()` takes `time` and the test tool's own options:
 * `permissions: ['notifications']` grants, everything else is refused; `serviceWorkers: 'allow'` lets it keep the app for
 * offline use and show notifications.
 */
export const test = base.extend<PhoneOptions & { phone: Phone; otherPhone: Phone }>({
  time: [undefined, { option: true }],
  phone: ({ browser, time }, use) => usePhone(browser, time, use),
  otherPhone: ({ browser, time }, use) => usePhone(browser, time, use),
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
