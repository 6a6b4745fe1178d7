import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Plugin } from 'vite';

interface Emoji {
  readonly emoji: string;
  readonly label: string;
  readonly tags?: readonly string[];
  readonly group?: number;
  readonly order?: number;
  readonly version: number;
}

const newestVersion = 15; // Many phones have no pictures for later ones yet.

/** Makes `import('emoji:de')` the emoji by category, each with the words that find it in that language. */
export function emojiModules(): Plugin {
  return {
    name: 'emoji-modules',
    resolveId: (id) => (id.startsWith('emoji:') ? `\0${id}` : null),
    load(id) {
      if (!id.startsWith('\0emoji:')) return null;
      const language = id.split(':')[1];
      const file = createRequire(import.meta.url).resolve(`emojibase-data/${language}/data.json`);
      const emojis: Emoji[] = JSON.parse(readFileSync(file, 'utf8'));
      const categories: [emoji: string, name: string, words: string][][] = [];
      for (const { emoji, label, tags = [], group, version } of emojis.sort(
        (a, b) => (a.order ?? 0) - (b.order ?? 0),
      )) {
        if (group === undefined || group === 2 || version > newestVersion) continue; // 2 are parts, such as skin tones.
        const category = Math.max(0, group - 2); // Smileys and people stand together.
        categories[category] ??= [];
        categories[category].push([emoji, label, tags.join(' ').toLowerCase()]);
      }
      return `export default JSON.parse(${JSON.stringify(JSON.stringify(categories))})`;
    },
  };
}
