import type { Page } from '@playwright/test';
import { FakeWeb } from './FakeWeb';
import { expect, test } from './test';

const icon = {
  body: '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path fill="red" d="M0 0h1v1H0"/></svg>',
};
const html = 'text/html; charset=utf-8';
const bytes = (...parts: (string | readonly number[])[]) =>
  Buffer.concat(parts.map((part) => (typeof part === 'string' ? Buffer.from(part, 'latin1') : Buffer.from(part))));
const russian = [0xcf, 0xf0, 0xe8, 0xe2, 0xe5, 0xf2];
const japanese = [0x93, 0xfa, 0x96, 0x7b, 0x8c, 0xea];

/** What a server sends, the title that is shown (null: only the host), and where the icon comes from. */
const heads: readonly (readonly [type: string, body: string | Buffer, title: string | null, icon?: string])[] = [
  [html, '<title>Plain</title>', 'Plain'],
  [html, '<title>Page</title><meta property="og:title" content=" Shared ">', 'Shared'],
  [html, '<meta property="og:title" content=" "><meta name="twitter:title" content="Short">', 'Short'],
  [html, '<meta name="twitter:title" content=""><title>\n  Third\n</title>', 'Third'],
  [html, '<title>5 &lt; 6 &amp; <b>bold</b></title>', '5 < 6 & <b>bold</b>'],
  [html, '<title>Relative</title><link rel="icon" href="pics/i.png">', 'Relative', '/a/pics/i.png'],
  [html, '<title>Root</title><link rel="shortcut icon" href="/i.ico">', 'Root', '/i.ico'],
  [
    html,
    '<title>Both</title><link rel="icon" href="/s.png"><link rel="apple-touch-icon" href="/l.png">',
    'Both',
    '/l.png',
  ],
  [html, '<title>Odd</title><link rel="icon" href="data:,x"><link rel="icon" href="/real.png">', 'Odd', '/real.png'],
  [html, '<title>Case</title><LINK REL="Icon" HREF="/case.png">', 'Case', '/case.png'],
  ['text/html; charset=windows-1251', bytes('<title>', russian, '</title>'), 'Привет'],
  ['text/html', bytes('<meta charset="Shift_JIS"><title>', japanese, '</title>'), '日本語'],
  [
    'text/html',
    bytes('<meta http-equiv=content-type content="text/html;charset=windows-1251"><title>', russian),
    'Привет',
  ],
  ['text/html', bytes('<title>Caf', [0xe9], '</title>'), 'Café'],
  ['text/html; charset=none', '<title>Grüße</title>', 'Grüße'],
  ['', '<title>Untyped</title>', 'Untyped'],
  ['application/xhtml+xml', '<html xmlns="http://www.w3.org/1999/xhtml"><title>Strict</title></html>', 'Strict'],
  ['text/plain', '<title>No page</title>', null],
  [html, '<link rel="icon" href="/only.png">', null],
  [html, `${'x'.repeat(5_000_000)}<title>Too late</title>`, null],
];

test('links in a chat show the titles and icons of their pages, in any charset', async ({ phone }) => {
  const { page } = phone;
  const web = await FakeWeb.start(phone.context);
  const links = heads.map(([type, body, , iconPath = '/favicon.ico'], index) => {
    const site = `https://site${index}.example.org`;
    web.pages.set(`${site}/a/`, { type, body });
    web.pages.set(`${site}${iconPath}`, icon);
    return `${site}/a/`;
  });
  await startChat(page);
  for (let first = 0; first < links.length; first += 5) await send(page, links.slice(first, first + 5).join(' '));
  for (const [index, [, , title]] of heads.entries()) {
    const host = `site${index}.example.org`;
    const card = previews(page).nth(index);
    await expect(card).toHaveText(title === null ? host : `${title}${host}`);
    await expect(card.locator('img')).toHaveJSProperty('complete', true);
  }
});

test('a preview moves nothing, is fetched once, and stands at once after the next start', async ({ phone }) => {
  const { page } = phone;
  const web = await FakeWeb.start(phone.context);
  let answer = () => {};
  const after = new Promise<void>((resolve) => {
    answer = resolve;
  });
  web.pages.set('https://www.example.org', { type: html, body: '<title>Trains</title>', after });
  web.pages.set('https://example.org/favicon.ico', icon);
  await startChat(page);
  await send(page, 'See https://www.example.org');
  await send(page, 'Again: https://www.example.org');
  const bubbles = page.locator('.chat-bubble');
  await expect(bubbles).toHaveCount(2);
  await expect.poll(() => web.requests).toEqual(['https://www.example.org']);
  const before = await placesOf(page);
  answer();
  await expect(previews(page)).toHaveText(['Trainsexample.org', 'Trainsexample.org']);
  await expect(previews(page).locator('img')).toHaveCount(2);
  expect(await placesOf(page)).toEqual(before);
  expect(web.requests).toEqual(['https://www.example.org', 'https://example.org/favicon.ico']);

  await send(page, 'Down: https://down.example.org');
  await expect(previews(page).last()).toHaveText('down.example.org');
  await expect.poll(() => storedPreviews(page)).toEqual(['https://www.example.org']);
  web.requests.length = 0;
  web.pages.set('https://down.example.org', { type: html, body: '<title>Up again</title>' });
  await page.goto('/');
  await page.getByRole('button', { name: /^Untitled chat/ }).tap();
  await expect(previews(page)).toHaveText(['Trainsexample.org', 'Trainsexample.org', 'Up againdown.example.org']);
  expect(web.requests).not.toContain('https://www.example.org');
});

test('an address that is pasted into a note becomes a card, and opens its page', async ({ phone }) => {
  const { page, context } = phone;
  const web = await FakeWeb.start(context);
  const body = '<title>Trains</title><link rel="icon" href="t.png">';
  web.pages.set('https://example.org/trains', { type: html, body, movedTo: 'https://rail.example.org/en/' });
  await context.route('https://example.org/trains', (route) => route.fulfill({ body: 'The page itself' }));
  await page.getByRole('button', { name: 'New note' }).tap();
  const entry = page.getByRole('textbox', { name: 'Task' });
  await expect(entry).toBeFocused();
  await page.keyboard.type('example.org/tr', { delay: 20 });
  await page.keyboard.insertText('ains');
  await expect(previews(page)).toHaveText('Trainsexample.org');
  expect(web.requests.slice(0, 2)).toEqual(['https://example.org/trains', 'https://rail.example.org/en/t.png']);
  const opened = context.waitForEvent('page');
  await previews(page).tap();
  await expect((await opened).getByText('The page itself')).toBeVisible();
});

async function startChat(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
}

async function send(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Type your idea...' }).fill(text);
  await page.getByRole('button', { name: 'Send' }).tap();
}

function previews(page: Page) {
  return page.locator('.link-preview-card');
}

function placesOf(page: Page): Promise<readonly number[]> {
  return page
    .locator('.chat-bubble')
    .evaluateAll((all) => all.map((bubble) => (bubble.closest('li') as HTMLElement).offsetTop));
}

function storedPreviews(page: Page): Promise<readonly string[]> {
  return page.evaluate(async () => {
    const root = await navigator.storage.getDirectory();
    const file = await root.getFileHandle('link_preview_cache_v3.json').catch(() => null);
    return Object.keys(JSON.parse((await (await file?.getFile())?.text()) || '{}'));
  });
}
