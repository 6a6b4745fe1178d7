import { type ReadonlySignal, type Signal, signal } from '@preact/signals';
import { type HttpTransport, Time } from '#platform';
import { fetchIcon, fetchPage } from './fetchPage';
import { LinkPreview } from './LinkPreview';
import { LinkPreviewFiles } from './LinkPreviewFiles';

/** What is shown of a link, as far as it is known. */
interface ShownLink {
  readonly preview: ReadonlySignal<LinkPreview | null>;
  /** An address for the site's icon; null when it has none, undefined until that is known. */
  readonly icon: ReadonlySignal<string | null | undefined>;
}

interface LoadingLink extends ShownLink {
  readonly preview: Signal<LinkPreview | null>;
  readonly icon: Signal<string | null | undefined>;
  readonly isReady: Promise<void>;
}

const savePauseMillis = 1000;
/** Browsers open few connections to one host, and others need some, too. */
const mostAtOnce = 3;

/** Titles and icons of linked pages. Each is fetched once; one that failed is tried again after the next start. */
export class LinkPreviewService {
  private readonly links = new Map<string, LoadingLink>();
  private readonly icons = new Map<string, Promise<string | null>>();
  private readonly files: LinkPreviewFiles;
  private stored: Promise<Map<string, LinkPreview>> | null = null;
  private saveTimer: ReturnType<typeof setTimeout> | undefined;
  private running = 0;
  private readonly waiting: (() => void)[] = [];

  constructor(
    private readonly http: HttpTransport,
    openRoot: () => Promise<FileSystemDirectoryHandle>,
  ) {
    this.files = new LinkPreviewFiles(openRoot);
  }

  show(link: string): ShownLink {
    return this.load(link);
  }

  /** Waits until the links that were fetched before can be drawn at once. */
  async prepare(links: readonly string[]): Promise<void> {
    const stored = await this.loadStored();
    await Promise.all(links.filter((link) => stored.has(link)).map((link) => this.load(link).isReady));
  }

  /** Links that are shown at the moment keep their looks. */
  async forgetAll(): Promise<void> {
    clearTimeout(this.saveTimer);
    this.links.clear();
    this.icons.clear();
    this.stored = Promise.resolve(new Map());
    await this.files.removeAll();
  }

  private load(link: string): LoadingLink {
    const known = this.links.get(link);
    if (known) return known;
    const preview = signal<LinkPreview | null>(null);
    const icon = signal<string | null | undefined>(undefined);
    const fill = async () => {
      preview.value = (await this.loadStored()).get(link) ?? (await this.fetchPreview(link));
      icon.value = await this.findIcon(preview.value);
    };
    const loading = { preview, icon, isReady: fill() };
    this.links.set(link, loading);
    return loading;
  }

  private loadStored(): Promise<Map<string, LinkPreview>> {
    this.stored ??= this.files.loadPreviews().then((all) => new Map(all.map((preview) => [preview.url, preview])));
    return this.stored;
  }

  private async fetchPreview(url: string): Promise<LinkPreview> {
    const fetchedAt = Time.fromDate(new Date());
    const page = await this.inTurn(() => fetchPage(this.http, url));
    const preview = { url, host: LinkPreview.hostOf(url), fetchedAt, title: null, iconUrl: null, ...page };
    if (page) await this.keep(preview);
    return preview;
  }

  private async keep(preview: LinkPreview): Promise<void> {
    const stored = await this.loadStored();
    stored.set(preview.url, preview);
    clearTimeout(this.saveTimer);
    // When the device is full, the page is fetched again after the next start.
    this.saveTimer = setTimeout(() => this.files.savePreviews(stored.values()).catch(() => {}), savePauseMillis);
  }

  private async findIcon(preview: LinkPreview): Promise<string | null> {
    for (const address of LinkPreview.iconCandidates(preview)) {
      const icon = this.icons.get(address) ?? this.loadIcon(address);
      this.icons.set(address, icon);
      const url = await icon;
      if (url) return url;
    }
    return null;
  }

  private async loadIcon(address: string): Promise<string | null> {
    let icon = await this.files.findIcon(address);
    if (!icon) {
      icon = await this.inTurn(() => fetchIcon(this.http, address));
      if (icon) await this.files.saveIcon(address, icon).catch(() => {});
    }
    if (!icon) return null;
    // Browsers recognise every kind of picture by its first bytes but this one.
    const isSvg = /^\s*</.test(await icon.slice(0, 100).text());
    return URL.createObjectURL(icon.slice(0, icon.size, isSvg ? 'image/svg+xml' : ''));
  }

  /** Null when the request fails. */
  private async inTurn<Result>(request: () => Promise<Result>): Promise<Result | null> {
    if (this.running === mostAtOnce) await new Promise<void>((resolve) => this.waiting.push(resolve));
    else this.running++;
    try {
      return await request();
    } catch {
      return null;
    } finally {
      const next = this.waiting.shift();
      if (next) next();
      else this.running--;
    }
  }
}
