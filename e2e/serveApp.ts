import { fileURLToPath } from 'node:url';
import { startHost } from '../host/startHost';
import { buildWhenChanged } from '../scripts/buildWhenChanged.js';

/** Serves the built app on a free port, once for all journeys. */
export default async function serveApp(): Promise<() => Promise<void>> {
  await buildWhenChanged();
  const host = await startHost({ folder: fileURLToPath(new URL('../dist/app', import.meta.url)), port: 0 });
  process.env.APP_URL = host.url;
  return () => host.close();
}
