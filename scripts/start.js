import { installPackages } from './installPackages.js';

installPackages();
const { buildWhenChanged } = await import('./buildWhenChanged.js');
await buildWhenChanged();
await import(new URL('../dist/host/main.js', import.meta.url).href);
