import { formatTime, parseTime, type Time } from '#platform';

/** What is known of a linked page. */
export interface LinkPreview {
  readonly url: string;
  readonly host: string;
  readonly fetchedAt: Time;
  /** Null when the page could not be read or has none. */
  readonly title: string | null;
  /** The icon that the page names. */
  readonly iconUrl: string | null;
}

export const LinkPreview = {
  toJson({ url, host, fetchedAt, title, iconUrl }: LinkPreview): unknown {
    return {
      url,
      host,
      fetchedAt: formatTime(fetchedAt),
      ...(title !== null && { title }),
      ...(iconUrl !== null && { iconUrl }),
    };
  },

  /** Null for what is no preview, and for one without a title: that page is tried again. */
  fromJson(value: unknown): LinkPreview | null {
    const { url, host, fetchedAt, title, iconUrl } = Object(value);
    const time = typeof fetchedAt === 'string' ? parseTime(fetchedAt) : null;
    if (typeof url !== 'string' || typeof host !== 'string' || typeof title !== 'string' || !time) return null;
    return { url, host, fetchedAt: time, title, iconUrl: typeof iconUrl === 'string' ? iconUrl : null };
  },

  hostOf(url: string): string {
    return new URL(url).hostname.replace(/^www\./, '');
  },

  /** Where the site's icon may be, the likeliest place first. */
  iconCandidates({ host, iconUrl }: LinkPreview): readonly string[] {
    const usual = `https://${host}/favicon.ico`;
    return iconUrl && iconUrl !== usual ? [iconUrl, usual] : [usual];
  },
};
