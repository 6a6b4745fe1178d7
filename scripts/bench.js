import { fileURLToPath } from 'node:url';
import { installPackages } from './installPackages.js';

installPackages();
const { buildWhenChanged } = await import('./buildWhenChanged.js');
await buildWhenChanged();
const { runnerImport } = await import('vite');
/** @type {{ module: typeof import('../bench/runBench.ts') }} */
const { module } = await runnerImport(fileURLToPath(new URL('../bench/runBench.ts', import.meta.url)));
await module.runBench(process.argv.slice(2));
