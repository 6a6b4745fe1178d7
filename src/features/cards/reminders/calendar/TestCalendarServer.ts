import type { HttpTransport } from '#platform';

/** A server with some calendars of one user, for tests. The first of them is named first, too. */
export class TestCalendarServer implements HttpTransport {
  /** The events by address. */
  readonly files = new Map<string, string>();

  constructor(private readonly calendars: readonly string[]) {}

  async send({ method, url, body }: Parameters<HttpTransport['send']>[0]): Promise<Response> {
    if (method === 'PROPFIND') return new Response(this.describe(), { status: 207 });
    const text = this.files.get(url) ?? null;
    if (method === 'PUT') this.files.set(url, String(body));
    else if (text === null) return new Response(null, { status: 404 });
    if (method === 'DELETE') this.files.delete(url);
    return new Response(method === 'GET' ? text : null);
  }

  /** Calendar and title of each event. */
  events(): readonly string[] {
    const places = [...this.files].map(([url, text]) => [url.split('/').at(-2), /^SUMMARY:(.*?)\r?$/m.exec(text)?.[1]]);
    return places.map((place) => place.join(': ')).sort();
  }

  private describe(): string {
    const calendars = this.calendars.map(
      (name) => `<response><href>/anna/${name}/</href><displayname>${name}</displayname>
        <resourcetype><calendar/></resourcetype></response>`,
    );
    return `<multistatus><current-user-principal><href>/</href></current-user-principal>
      <calendar-home-set><href>/anna/</href></calendar-home-set>${calendars.join('')}</multistatus>`;
  }
}
