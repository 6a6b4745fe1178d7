import type { Plugin } from 'vite';

const hint = '//# allFunctionsCalledOnLoad\n';

/**
 * Lets Chromium compile the first screen's script while the browser draws what was kept of it. Of modules it remembers
 * nothing, and otherwise every function would hold up the page when it is first called.
 */
export function compileAhead(): Plugin {
  return {
    name: 'compile-ahead',
    apply: 'build',
    enforce: 'post',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const script = Object.values(bundle).find((output) => output.type === 'chunk' && output.name === 'index');
        const map = bundle[`${script?.fileName}.map`];
        if (script?.type !== 'chunk' || map?.type !== 'asset') return this.error('The script of the page is not there');
        script.code = hint + script.code; // It only counts in the first line.
        map.source = String(map.source).replace('"mappings":"', '"mappings":";');
      },
    },
  };
}
