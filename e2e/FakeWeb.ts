import type { BrowserContext } from '@playwright/test';

interface FakeReply {
  readonly body: string | Buffer;
  readonly type?: string;
  /** Where its address redirects to. */
  readonly movedTo?: string;
  /** Not before this is over. */
  readonly after?: Promise<unknown>;
}

/** Where the makers tell of new versions. */
export const announcement = 'https://corvelin.example/corvelin/app-version.json';

/** The web as the host's relay shows it to a phone. Addresses that are not named cannot be reached. */
export class FakeWeb {
  /** What the user's notes asked for, in order; the app looks for a new version by itself. */
  readonly requests: string[] = [];
  readonly pages = new Map<string, FakeReply>();

  static async start(context: BrowserContext): Promise<FakeWeb> {
    const web = new FakeWeb();
    await context.route('**/relay', async (route) => {
      const wanted = await route.request().headerValue('relay-request');
      if (!wanted) return route.continue();
      const { url } = JSON.parse(decodeURIComponent(wanted));
      if (url !== announcement) web.requests.push(url);
      const page = web.pages.get(url);
      await page?.after;
      if (!page) return route.fulfill({ status: 502, headers: { 'relay-failure': 'network' }, body: 'No such host' });
      const head = {
        url: page.movedTo ?? url,
        status: 200,
        reason: '',
        headers: page.type ? { 'content-type': page.type } : {},
      };
      const headers = { 'relay-reply': encodeURIComponent(JSON.stringify(head)) };
      return route.fulfill({ headers, body: page.body });
    });
    return web;
  }
}
