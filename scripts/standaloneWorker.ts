import type { Plugin } from 'vite';

const mark = '?standalone';

/**
 * Gives the service worker its own copies of what it shares with the page: not every browser lets it import files, and all
 * have to find its whole code at one address.
 */
export function standaloneWorker(entry: string): Plugin {
  return {
    name: 'standalone-worker',
    apply: 'build',
    enforce: 'pre',
    async resolveId(source, importer, options) {
      if (!importer?.endsWith(entry) && !importer?.endsWith(mark)) return null;
      const found = await this.resolve(source, importer.replace(mark, ''), { ...options, skipSelf: true });
      return found && { ...found, id: `${found.id}${mark}` };
    },
  };
}
