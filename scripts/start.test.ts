import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';

/** Empties the folder of the app before it writes, as the real one does. */
const vite = `
  import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
  export async function build({ build }) {
    const folder = build?.outDir ?? 'dist/app';
    rmSync(folder, { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
    const version = readFileSync('src/version', 'utf8');
    if (version === 'too large') throw new Error('No space left on device');
    writeFileSync(folder + (build ? '/main.js' : '/index.html'), build ? host : version);
  }
  const host = "import { readFileSync } from 'node:fs'; console.log(readFileSync('dist/app/index.html', 'utf8'));";`;

let folder: string;

function write(name: string, text: string): void {
  mkdirSync(dirname(join(folder, name)), { recursive: true });
  writeFileSync(join(folder, name), text);
}

function start(version: string, port = 0) {
  write('src/version', version);
  const env = { ...process.env, PORT: `${port}` };
  return spawnSync(process.execPath, ['scripts/start.js'], { cwd: folder, env, encoding: 'utf8' });
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'start-'));
  cpSync(import.meta.dirname, join(folder, 'scripts'), { recursive: true });
  for (const name of ['host', 'public']) mkdirSync(join(folder, name));
  for (const name of ['package-lock.json', 'node_modules/.package-lock.json']) write(name, '{ "packages": {} }');
  write('package.json', '{ "type": "module" }');
  write('node_modules/vite/package.json', '{ "type": "module", "exports": "./index.js" }');
  write('node_modules/vite/index.js', vite);
});
afterEach(() => rmSync(folder, { recursive: true }));

test('after an update that broke off, the version before starts', () => {
  expect(start('the first').stdout).toContain('the first');
  expect(start('too large')).toMatchObject({ status: 1, stderr: expect.stringContaining('No space left') });
  expect(start('the first').stdout).toContain('the first');
});

test('a second start leaves the folder to the one that has the port', async () => {
  const first = createServer();
  await new Promise<void>((resolve) => first.listen(0, '127.0.0.1', resolve));
  const { port } = first.address() as AddressInfo;
  expect(start('the second', port)).toMatchObject({ status: 1, stderr: expect.stringContaining(`${port} is taken`) });
  expect(existsSync(join(folder, 'dist'))).toBe(false);
  first.close();
});
