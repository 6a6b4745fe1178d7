import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Plugin } from 'vite';

interface IconSet {
  readonly width?: number;
  readonly icons: Readonly<Record<string, { readonly body: string }>>;
  readonly aliases?: Readonly<Record<string, { readonly parent: string }>>;
}

/** Makes `import add from 'icon:ic:round-add'` an icon of that set, so that only icons in use are shipped. */
export function iconModules(): Plugin {
  const sets = new Map<string, IconSet>();
  return {
    name: 'icon-modules',
    resolveId: (id) => (id.startsWith('icon:') ? `\0${id}` : null),
    load(id) {
      if (!id.startsWith('\0icon:')) return null;
      const [, setName = '', name = ''] = id.split(':');
      const set = sets.get(setName) ?? readIconSet(setName);
      sets.set(setName, set);
      const icon = set.icons[name] ?? set.icons[set.aliases?.[name]?.parent ?? ''];
      if (!icon) throw new Error(`There is no icon ${setName}:${name}`);
      const [, path] = /^<path fill="currentColor" d="([^"]+)"\/>$/.exec(icon.body) ?? [];
      return `export default ${JSON.stringify({ size: set.width ?? 24, ...(path ? { path } : { body: icon.body }) })}`;
    },
  };
}

function readIconSet(name: string): IconSet {
  const file = createRequire(import.meta.url).resolve(`@iconify-json/${name}/icons.json`);
  return JSON.parse(readFileSync(file, 'utf8'));
}
