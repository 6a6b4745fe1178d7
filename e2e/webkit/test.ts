import { test as base, expect, type TestInfo } from '@playwright/test';
import { WebKitBrowser } from './WebKitBrowser';
import { WebKitPhone } from './WebKitPhone';

export { expect } from '@playwright/test';

interface PhoneOptions {
  /** An iPhone of two years ago. */
  readonly isOld: boolean;
}

/** Phones with nothing stored, the app open on them. */
export const test = base.extend<PhoneOptions & { phone: WebKitPhone; otherPhone: WebKitPhone }>({
  isOld: [false, { option: true }],
  phone: ({ isOld, locale }, use, info) => usePhone(isOld, locale, use, info),
  otherPhone: ({ isOld, locale }, use, info) => usePhone(isOld, locale, use, info),
});
test.skip(!WebKitBrowser.isInstalled, 'it needs WebKit');

async function usePhone(
  isOld: boolean,
  locale = 'en',
  use: (phone: WebKitPhone) => Promise<void>,
  info: TestInfo,
): Promise<void> {
  const phone = await WebKitPhone.start(isOld, locale);
  await use(phone);
  if (info.status !== info.expectedStatus) await phone.takePicture(info.outputPath(`${Date.now()}.png`));
  await phone.end();
  expect(phone.complaints, 'errors that nobody caught').toEqual([]);
}
