import type { CDPSession, Page } from '@playwright/test';

interface Node {
  readonly ignored: boolean;
  readonly role?: { readonly value: string };
  readonly name?: { readonly value: string };
  readonly properties?: readonly { readonly name: string; readonly value: { readonly value?: unknown } }[];
}

/** Somebody who uses neither eyes nor fingers: they know what the browser tells a screen reader. */
export class Keyboard {
  private constructor(
    private readonly page: Page,
    private readonly devTools: CDPSession,
  ) {}

  static async on(page: Page): Promise<Keyboard> {
    return new Keyboard(page, await page.context().newCDPSession(page));
  }

  /** What has the focus, such as 'button More: Milk'; empty where that is nothing. */
  async heard(): Promise<string> {
    const { nodes } = (await this.devTools.send('Accessibility.getFullAXTree')) as { nodes: readonly Node[] };
    const focused = nodes.findLast(({ ignored, properties }) => {
      return !ignored && properties?.some(({ name, value }) => name === 'focused' && value.value === true);
    });
    const role = focused?.role?.value;
    return !role || role === 'RootWebArea' ? '' : `${role} ${focused?.name?.value}`;
  }

  /** Goes there with the Tab key alone. */
  async reach(wanted: string | RegExp): Promise<void> {
    const passed: string[] = [];
    while (passed.length < 60) {
      const heard = await this.heard();
      if (typeof wanted === 'string' ? heard === wanted : wanted.test(heard)) return;
      passed.push(heard);
      await this.page.keyboard.press('Tab');
    }
    throw new Error(`No way to ${wanted} past ${passed.join(' | ')}`);
  }

  async press(wanted: string | RegExp, key = 'Enter'): Promise<void> {
    await this.reach(wanted);
    await this.page.keyboard.press(key);
  }
}
