import { cp } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';

/** Lays the bench's own pages and workers beside a copy of the built app, so that both share one storage. */
export async function buildBenchFiles(): Promise<string> {
  const root = fileURLToPath(new URL('..', import.meta.url));
  const folder = `${root}dist/bench`;
  await build({
    root,
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    build: {
      outDir: folder,
      rolldownOptions: {
        input: ['bench/worker.html', 'bench/fillCards.ts', 'bench/readFirstCards.ts', 'bench/takeInCards.ts'],
        output: { entryFileNames: 'bench/[name].js' },
      },
    },
  });
  await cp(`${root}dist/app`, folder, { recursive: true });
  return folder;
}
