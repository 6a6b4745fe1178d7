import type { BrowserContext, Page } from '@playwright/test';
import { FakeNativeShell, TestNativeCloud } from '../src/features/cards/sync/testing/TestNativeCloud';

export { TestNativeCloud };

type Values = Readonly<Record<string, unknown>>;

/** Puts a native shell around the app on a phone, with a way into the platform's cloud. Takes effect with the next page. */
export async function installCloudShell(context: BrowserContext, cloud: TestNativeCloud): Promise<FakeNativeShell> {
  const shell = new FakeNativeShell(cloud);
  await context.exposeFunction('callShell', async (channel: string, method: string, text: string) => {
    const values = JSON.parse(text, (_, value) =>
      typeof value?.bytes64 === 'string' ? Buffer.from(value.bytes64, 'base64') : value,
    );
    const answer = await shell.invoke(channel, method, values);
    return JSON.stringify(answer, (_, value) => (value instanceof Uint8Array ? [...value] : value));
  });
  await context.addInitScript(() => {
    const { callShell } = window as unknown as { callShell: (...call: string[]) => Promise<string> };
    const written = (_: string, value: unknown) => {
      if (!(value instanceof Uint8Array)) return value;
      return { bytes64: btoa(Array.from(value, (byte) => String.fromCharCode(byte)).join('')) };
    };
    const invoke = async (channel: string, method: string, values: Values = {}) => {
      const answer = JSON.parse(await callShell(channel, method, JSON.stringify(values, written)));
      if (answer.error) throw answer.error;
      return answer.result ?? null;
    };
    Object.assign(window, { corvelinShell: { invoke } });
  });
  return shell;
}

/** What the shell tells the app by itself. */
export async function callApp(page: Page, method: string): Promise<unknown> {
  return page.evaluate((called) => {
    const { corvelinShell } = window as unknown as {
      corvelinShell: { onCall: (channel: string, method: string, values: unknown) => Promise<unknown> };
    };
    return corvelinShell.onCall('corvelin/cloudkit_native_sync', called, null);
  }, method);
}
