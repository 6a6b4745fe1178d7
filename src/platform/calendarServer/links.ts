import { OtherHostFailure } from '#platform';
import { type DavClient, findAll, type Xml } from '#platform/dav';

/** What it leads to gets the login next. */
export async function findLink(dav: DavClient, address: string, property: string): Promise<string | null> {
  const { url, xml } = await dav.ask('PROPFIND', address, 'd:propfind', `<d:prop><${property}/></d:prop>`);
  if (findAll(xml, 'multistatus').length === 0) return null; // Some web page.
  const link = linkIn(xml, property.slice(2), url);
  // Where a redirect led to another host, that one got no login, and may answer strangers without saying anything.
  const next = link ?? url;
  if (!dav.mayHaveLogin(next)) throw new OtherHostFailure(new URL(next).hostname);
  return link;
}

export function linkIn(xml: Xml, property: string, url: string): string | null {
  const [link] = findAll(xml, property).flatMap((found) => findAll(found, 'href'));
  return link ? linkedAddress(link.text, url) : null;
}

/** Behind a proxy, servers name themselves as the proxy reaches them: of links to the same host, only the path counts. */
export function linkedAddress(link: string, from: string): string {
  const [to, own] = [new URL(link.trim(), from), new URL(from)];
  const isSameHost = to.hostname === own.hostname;
  to.protocol = isSameHost ? own.protocol : 'https:';
  if (isSameHost) to.port = own.port;
  return to.href;
}
