import type { HttpTransport } from '#platform';
import { decodePage } from './decodePage';

const headers = { 'User-Agent': 'Mozilla/5.0 (compatible; Corvelin/1.0)' };
const pageMillis = 10_000;
const iconMillis = 3000;
const mostOfPage = 512 * 1024;
const largestIcon = 256 * 1024;
const longestTitle = /^.{1,300}/su;

interface LinkedPage {
  readonly title: string;
  readonly iconUrl: string | null;
}

/** Null when there is no page with a title. */
export async function fetchPage(http: HttpTransport, url: string): Promise<LinkedPage | null> {
  const signal = AbortSignal.timeout(pageMillis);
  const reply = await http.send({ method: 'GET', url, headers, purpose: 'linkPreview', signal });
  const type = reply.headers.get('content-type') ?? '';
  const isPage = reply.status === 200 && (type === '' || /html/i.test(type));
  const text = decodePage(await readStart(reply, isPage ? mostOfPage : 0), type);
  const page = new DOMParser().parseFromString(text, 'text/html');
  const title = extractPageTitle(page);
  return title ? { title, iconUrl: findIconUrl(page, reply.url) } : null;
}

/** Null when there is no picture of a sensible size. */
export async function fetchIcon(http: HttpTransport, url: string): Promise<Blob | null> {
  const signal = AbortSignal.timeout(iconMillis);
  const reply = await http.send({ method: 'GET', url, headers, purpose: 'linkPreview', signal });
  const isPicture = reply.status === 200 && !/text\/html/i.test(reply.headers.get('content-type') ?? '');
  const bytes = await readStart(reply, isPicture ? largestIcon + 1 : 0);
  return bytes.length > 0 && bytes.length <= largestIcon ? new Blob([bytes]) : null;
}

/** At most so many bytes; the rest is not even sent. */
async function readStart(reply: Response, most: number): Promise<Uint8Array<ArrayBuffer>> {
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  const reader = reply.body?.getReader();
  let size = 0;
  while (reader && size < most) {
    const { value, done } = await reader.read();
    if (done) break;
    pieces.push(value);
    size += value.length;
  }
  await reader?.cancel();
  return new Uint8Array(await new Blob(pieces).slice(0, most).arrayBuffer());
}

function extractPageTitle(page: Document): string | null {
  const candidates = [
    page.querySelector('meta[property="og:title"]')?.getAttribute('content'),
    page.querySelector('meta[name="twitter:title"]')?.getAttribute('content'),
    page.querySelector('title')?.textContent,
  ];
  const title = candidates.map((text) => text?.trim()).find(Boolean);
  return title?.match(longestTitle)?.[0] ?? null;
}

function findIconUrl(page: Document, pageUrl: string): string | null {
  const kinds = ['link[rel~="apple-touch-icon" i]', 'link[rel~="icon" i]'];
  for (const link of kinds.flatMap((kind) => [...page.querySelectorAll(kind)])) {
    const href = link.getAttribute('href')?.trim();
    if (href && URL.canParse(href, pageUrl)) {
      const url = new URL(href, pageUrl);
      if (/^https?:$/.test(url.protocol)) return url.href;
    }
  }
  return null;
}
