import { defineConfig } from 'vitest/config';
import { iconModules } from './scripts/iconModules.ts';

export default defineConfig({
  plugins: [iconModules()],
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: { outDir: 'dist/app', target: 'es2022', sourcemap: true },
  worker: { format: 'es' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  test: { include: ['src/**/*.test.{ts,tsx}', 'host/**/*.test.ts'], environment: 'node', testTimeout: 30_000 },
});
