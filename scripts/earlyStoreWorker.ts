import type { Plugin } from 'vite';

/** Names the store's worker in the built page, so that `public/firstFrame.js` can start it before the app is loaded. */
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
        const [worker, code] = [find('storeWorker'), find('serveStore')];
        if (page?.type !== 'asset') return;
        const script = '<script src="/firstFrame.js"';
        const html = String(page.source);
        if (!worker || !code || !html.includes(script)) this.error('The page cannot start the worker of the store');
        page.source = html.replace(script, `${script} data-store-worker="/${worker}" data-store-code="/${code}"`);
      },
    },
  };
}
