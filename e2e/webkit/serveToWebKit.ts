import { cp, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Host, startHost } from '../../host/startHost';
import { forgetNewFeatures } from './forgetNewFeatures';
import { writeFilesInPlace } from './writeFilesInPlace';

const app = fileURLToPath(new URL('../../dist/app', import.meta.url));

/** Serves the built app at an address of its own, from a copy in which each script begins with what this WebKit lacks. */
export async function serveToWebKit(folder: string, isOld: boolean): Promise<Host> {
  await cp(app, folder, { recursive: true, filter: (name) => !/\.(br|map)$/.test(name) });
  const beginning = `(${writeFilesInPlace})();${isOld ? `(${forgetNewFeatures})();` : ''}\n`;
  const names = await readdir(folder, { recursive: true });
  const scripts = names.filter((name) => /\.m?js$/.test(name)).map((name) => join(folder, name));
  await Promise.all(scripts.map(async (path) => writeFile(path, beginning + (await readFile(path, 'utf8')))));
  return startHost({ folder, port: 0 });
}
