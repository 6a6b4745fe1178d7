import type { Plugin } from 'vite';

/**
 * Names the store's worker in the built page, so that `firstFrame.js` can start it before the app is loaded. The
 * service worker takes a new page only with all files that it names: the first start of a new version needs the tables.
 * That script has a digest in its name, as the service worker of an older version would give its own to the new page.
 */
export function earlyStoreWorker(): Plugin {
  return {
    name: 'early-store-worker',
    apply: 'build',
    enforce: 'post',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const page = bundle['index.html'];
        const find = (name: string) => Object.keys(bundle).find((path) => path.startsWith(`assets/${name}-`));
        const [script, worker, code, tables] = ['firstFrame', 'storeWorker', 'serveStore', 'cardsSchema'].map(find);
        if (page?.type !== 'asset') return;
        const source = 'src="/firstFrame.js"';
        const html = String(page.source);
        if (!script || !worker || !code || !tables || !html.includes(source))
          this.error('The page cannot start the worker of the store');
        const names = `data-store-worker="/${worker}" data-store-code="/${code}" data-store-tables="/${tables}"`;
        page.source = html.replace(source, `src="/${script}" ${names}`);
      },
    },
  };
}
