/** Draws the pictures of this folder into `public/`: all of them, or those whose path contains the word given. */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { chromium } from '@playwright/test';
import UPNG from 'upng-js';
import { findChromium } from '../scripts/findChromium.js';
import { light } from './light.js';
import { pictures } from './pictures.js';

const folder = import.meta.dirname;
const shared = [light('big', 34), light('mid', 18), light('small', 8)].join('');
const kit = readFileSync(join(folder, 'kit.svg'), 'utf8').replace('<defs>', `<defs>${shared}`);

const executablePath = findChromium();
const browser = await chromium.launch(executablePath ? { executablePath } : {});
for (const picture of pictures.filter(({ target }) => target.includes(process.argv[2] ?? ''))) {
  const bytes = await draw(picture);
  const path = join(folder, '../public', picture.target);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, bytes);
  console.log(`${(bytes.length / 1024).toFixed(1).padStart(6)} KB  ${picture.target}`);
}
await browser.close();

async function draw(
  /** @type {import('./pictures.js').Picture} */ { source, target, width, height, quality, mood, frame },
) {
  const drawing = readFileSync(join(folder, source), 'utf8');
  const svg = frame ? drawing.replace(/viewBox="[^"]*"/, `viewBox="${frame}"`) : drawing;
  if (target.endsWith('.svg')) return Buffer.from(svg);
  const page = await browser.newPage({ viewport: { width, height } });
  await page.setContent(`<style>body { margin: 0 } body > svg:last-child { display: block; width: 100vw; height: 100vh }
    </style><body class="${mood ?? ''}">${kit}${svg}`);
  const png = await page.screenshot({ omitBackground: true });
  const type = target.endsWith('.webp') ? 'image/webp' : 'image/jpeg';
  const encoded = quality && (await page.evaluate(encode, { png: png.toString('base64'), type, quality }));
  await page.close();
  return encoded ? Buffer.from(encoded, 'base64') : withPalette(png);
}

/** A quarter of the size, and the eye sees no difference. */
function withPalette(/** @type {Buffer} */ png) {
  const image = UPNG.decode(new Uint8Array(png).buffer);
  return Buffer.from(UPNG.encode(UPNG.toRGBA8(image), image.width, image.height, 256));
}

/** Runs in the page: the browser is the encoder too. */
async function encode(/** @type {{ png: string, type: string, quality: number }} */ { png, type, quality }) {
  const image = new Image();
  image.src = `data:image/png;base64,${png}`;
  await image.decode();
  const canvas = new OffscreenCanvas(image.width, image.height);
  canvas.getContext('2d')?.drawImage(image, 0, 0);
  const bytes = new Uint8Array(await (await canvas.convertToBlob({ type, quality })).arrayBuffer());
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}
