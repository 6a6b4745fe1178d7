import type { Page } from '@playwright/test';
import { build, type InlineConfig, preview } from 'vite';
import { emojiModules } from '../scripts/emojiModules.ts';
import { iconModules } from '../scripts/iconModules.ts';
import { test as base } from './test';

/** Opens a section of the gallery of controls, which is no part of the shipped app. */
export const test = base.extend<{ openGallery: (choice: string) => Promise<Page> }, { galleryAddress: string }>({
  galleryAddress: [
    // biome-ignore lint/correctness/noEmptyPattern: The test tool reads from the pattern that nothing is needed.
    async ({}, use, { workerIndex }) => {
      const config: InlineConfig = {
        configFile: false,
        logLevel: 'error',
        plugins: [iconModules(), emojiModules()],
        oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
        // Later browsers only: what the build puts in place of `light-dark()` shows no colours.
        build: {
          cssTarget: 'esnext',
          outDir: `test-results/gallery-${workerIndex}`,
          rolldownOptions: { input: 'gallery/index.html' },
        },
        preview: { port: 0, host: '127.0.0.1' },
      };
      await build(config);
      const server = await preview(config);
      await use(`${server.resolvedUrls?.local[0]}gallery/`);
      await server.close();
    },
    { scope: 'worker' },
  ],
  openGallery: async ({ page, galleryAddress }, use) => {
    await use(async (choice) => {
      await page.goto(`${galleryAddress}?${choice}`);
      await page.getByRole('heading', { level: 1 }).first().waitFor();
      return page;
    });
  },
});
