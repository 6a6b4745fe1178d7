import { writeFile } from '#platform';
import { LinkPreview } from './LinkPreview';

const previewsName = 'link_preview_cache_v3.json';
const iconsName = 'link_preview_favicons_v1';

/** Previews and icons that were fetched before. What cannot be read counts as missing: it is fetched again. */
export class LinkPreviewFiles {
  constructor(private readonly openRoot: () => Promise<FileSystemDirectoryHandle>) {}

  async loadPreviews(): Promise<readonly LinkPreview[]> {
    try {
      const file = await (await this.openRoot()).getFileHandle(previewsName);
      const json: unknown = JSON.parse(await (await file.getFile()).text());
      return Object.values(Object(json)).flatMap((entry) => LinkPreview.fromJson(entry) ?? []);
    } catch {
      return [];
    }
  }

  async savePreviews(previews: Iterable<LinkPreview>): Promise<void> {
    const entries = [...previews].map((preview) => [preview.url, LinkPreview.toJson(preview)] as const);
    const content = new Blob([JSON.stringify(Object.fromEntries(entries))]);
    await writeFile(await this.openRoot(), previewsName, content);
  }

  async removeAll(): Promise<void> {
    const root = await this.openRoot();
    for (const name of [previewsName, iconsName]) await root.removeEntry(name, { recursive: true }).catch(() => {});
  }

  async findIcon(address: string): Promise<Blob | null> {
    try {
      const icons = await (await this.openRoot()).getDirectoryHandle(iconsName);
      const icon = await (await icons.getFileHandle(await iconFileName(address))).getFile();
      return icon.size > 0 ? icon : null;
    } catch {
      return null;
    }
  }

  async saveIcon(address: string, icon: Blob): Promise<void> {
    const icons = await (await this.openRoot()).getDirectoryHandle(iconsName, { create: true });
    await writeFile(icons, await iconFileName(address), icon);
  }
}

async function iconFileName(address: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-1', new TextEncoder().encode(address));
  const digits = Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0'));
  return `${digits.join('')}.img`;
}
