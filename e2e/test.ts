import { type Browser, test as base, expect } from '@playwright/test';
import { Phone } from './Phone';

export { expect } from '@playwright/test';

interface PhoneOptions {
  /** What the phone's clock shows at the start, like `2026-03-05T10:00+01:00`; without it, the real time. */
  readonly time: string | undefined;
  /** Shows notifications. Together with `time`, no page may be loaded once more. */
  readonly rings: boolean;
}

/**
 * A phone with nothing stored, the app open on it. `test.use()` takes `time` and the test tool's own options:
 * `permissions: ['notifications']` grants, everything else is refused.
 */
export const test = base.extend<PhoneOptions & { phone: Phone; otherPhone: Phone }>({
  time: [undefined, { option: true }],
  rings: [false, { option: true }],
  phone: ({ browser, time, rings }, use) => usePhone(browser, time, rings, use),
  otherPhone: ({ browser, time, rings }, use) => usePhone(browser, time, rings, use),
});

async function usePhone(
  browser: Browser,
  time: string | undefined,
  rings: boolean,
  use: (phone: Phone) => Promise<void>,
): Promise<void> {
  const phone = await Phone.start(browser, time, rings);
  await use(phone);
  expect(phone.errors, 'errors that nobody caught').toEqual([]);
  await phone.context.unrouteAll({ behavior: 'ignoreErrors' }); // A worker may just be loading.
  await phone.context.close();
}
