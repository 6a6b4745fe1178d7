import { expect, test } from 'vitest';
import { HttpFailure, type HttpTransport, OtherHostFailure } from '#platform';
import { findCalendarHome, findProtectedHome } from './findCalendarHome';

const login = { user: 'anna', password: 'x' };
const link = (name: string) => (address: string) =>
  `<d:multistatus xmlns:d="DAV:"><${name}><d:href>${address}</d:href></${name}></d:multistatus>`;
const principal = link('current-user-principal');
const home = link('calendar-home-set');

/** Answers by address, to those who log in; what is only an address is a redirect. Other servers do not exist. */
class Web implements HttpTransport {
  readonly toldLogin = new Set<string>();

  constructor(private readonly answers: Readonly<Record<string, string>>) {}

  async send({ url, headers }: Parameters<HttpTransport['send']>[0]): Promise<Response> {
    const { origin } = new URL(url);
    if (!Object.keys(this.answers).some((address) => address.startsWith(origin)))
      throw new HttpFailure('noServer', 'ECONNREFUSED');
    if (headers?.Authorization) this.toldLogin.add(origin);
    const answer = this.answers[url];
    if (answer && !answer.startsWith('<')) return new Response(null, { status: 301, headers: { location: answer } });
    if (!headers?.Authorization && url.endsWith('/polite/')) return new Response('<multistatus/>', { status: 207 });
    if (!headers?.Authorization) return new Response(null, { status: 401 });
    return new Response(answer, { status: answer ? 207 : 404 });
  }
}

test.each([
  [
    'a server that names itself as its proxy reaches it',
    'dav.example.org',
    {
      'https://dav.example.org/': principal('http://dav.example.org:8080/p/'),
      'https://dav.example.org/p/': home('/c'),
    },
    'https://dav.example.org/c/',
  ],
  [
    'one that redirects so',
    'dav.example.org',
    {
      'https://dav.example.org/': 'http://dav.example.org/dav/',
      'https://dav.example.org/dav/': principal('/p/'),
      'https://dav.example.org/p/': home('/c/'),
    },
    'https://dav.example.org/c/',
  ],
  [
    'a server at home without a certificate',
    '192.168.1.5:5232',
    { 'http://192.168.1.5:5232/': principal('http://192.168.1.5/p/'), 'http://192.168.1.5:5232/p/': home('/c/') },
    'http://192.168.1.5:5232/c/',
  ],
  [
    'an open address outside, where there is a protected one',
    'http://dav.example.org/c/',
    { 'https://dav.example.org/c/': principal('/p/'), 'https://dav.example.org/p/': home('/c/') },
    'https://dav.example.org/c/',
  ],
])('finds the calendars of %s, and tells nobody else the password', async (_, typed, answers, found) => {
  const web = new Web(answers);
  expect(await findCalendarHome(web, login, typed, [])).toBe(found);
  expect([...web.toldLogin]).toEqual([new URL(found).origin]);
  expect(await findProtectedHome(web, login, found.replace('https:', 'http:'))).toBe(found);
});

test.each([
  ['names', principal('http://other.example/p/')],
  ['redirects to', 'http://other.example/'],
  ['redirects to, where strangers learn nothing,', 'https://other.example/polite/'],
])('another host that the server %s gets the password only when the user agrees', async (_, answer) => {
  const web = new Web({
    'https://dav.example.org/': answer,
    'http://other.example/': principal('/p/'),
    'https://other.example/': principal('/p/'),
    'https://other.example/polite/': principal('/p/'),
    'https://other.example/p/': home('/c/'),
  });
  const search = (trusted: readonly string[]) => findCalendarHome(web, login, 'dav.example.org', trusted);
  const failure = await search([]).catch((error) => error);
  expect(failure).toBeInstanceOf(OtherHostFailure);
  expect(failure.host).toBe('other.example');
  expect([...web.toldLogin]).toEqual(['https://dav.example.org']);
  expect(await search(['other.example'])).toBe('https://other.example/c/');
  expect([...web.toldLogin]).toEqual(['https://dav.example.org', 'https://other.example']);
});
