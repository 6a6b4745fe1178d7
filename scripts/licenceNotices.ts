import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Plugin, Rolldown } from 'vite';

const packages = join(fileURLToPath(new URL('..', import.meta.url)), 'node_modules');
/** Where the modules come from that are made while building. */
const madeFrom: readonly (readonly [RegExp, string])[] = [
  [/^\0icon:(\w+):/, '@iconify-json/$1'],
  [/^\0emoji:/, 'emojibase-data'],
];

/** Writes `licenses.txt`: the notices of all packages that have code or data in the built app, its workers included. */
export function licenceNotices(): { readonly app: Plugin; readonly workers: Plugin } {
  const names = new Set<string>();
  const remember = (bundle: Rolldown.OutputBundle) => {
    for (const output of Object.values(bundle)) {
      if (output.type !== 'chunk') continue;
      for (const id of output.moduleIds) names.add(packageOf(id) ?? '');
    }
    names.delete('');
  };
  return {
    workers: { name: 'licence-notices-of-workers', generateBundle: (_, bundle) => remember(bundle) },
    app: {
      name: 'licence-notices',
      apply: 'build',
      generateBundle(_, bundle) {
        remember(bundle);
        const source = [...names]
          .sort()
          .map(noticeOf)
          .join(`\n\n${'-'.repeat(80)}\n\n`);
        this.emitFile({ type: 'asset', fileName: 'licenses.txt', source: `${source}\n` });
      },
    },
  };
}

function packageOf(id: string): string | undefined {
  for (const [pattern, name] of madeFrom) {
    const [found] = pattern.exec(id) ?? [];
    if (found) return found.replace(pattern, name);
  }
  return /.*[\\/]node_modules[\\/]((?:@[^\\/]+[\\/])?[^\\/]+)/.exec(id)?.[1]?.replace('\\', '/');
}

function noticeOf(name: string): string {
  const folder = join(packages, name);
  const { version, license } = readJson(join(folder, 'package.json'));
  const title = `${name} ${version} (${license})`;
  const file = readdirSync(folder).find((entry) => /^(licen[cs]e|copying)/i.test(entry));
  if (file) return `${title}\n\n${readFileSync(join(folder, file), 'utf8').trim()}`;
  // Sets of icons name their makers instead; the licence itself stands here with other parts.
  const info = join(folder, 'info.json');
  if (!existsSync(info)) throw new Error(`${name} in ${dirname(folder)} has no licence`);
  const set = readJson(info);
  return `${title}\n\n${set.name}\nCopyright (c) ${set.author.name}, ${set.author.url}\n${set.license.title}: ${set.license.url}`;
}

function readJson(path: string) {
  return JSON.parse(readFileSync(path, 'utf8'));
}
