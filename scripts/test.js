import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { findChromium } from './findChromium.js';
import { installPackages } from './installPackages.js';

const cwd = fileURLToPath(new URL('..', import.meta.url));
const results = 'test-results/counts';

installPackages();
rmSync(new URL(`../${results}`, import.meta.url), { recursive: true, force: true });
mkdirSync(new URL(`../${results}`, import.meta.url), { recursive: true });
const { buildWhenChanged } = await import('./buildWhenChanged.js');

const checks = await Promise.all([run('tsc --noEmit'), run('biome check . --diagnostic-level=error')]);
// A second try for those that a machine disturbs, which may stand still for a while. They are named at the end.
const unitTests = await run(
  `vitest run --retry=1 --reporter=default --reporter=json --outputFile.json=${results}/unit.json`,
);
const isSyncFine = await runSyncSeeds(200);
await buildWhenChanged();
if (!findChromium()) await run('playwright install chromium');
const journeys = await run('playwright test --reporter=list,json', {
  PLAYWRIGHT_JSON_OUTPUT_FILE: `${results}/journeys.json`,
});

const unit = readCounts('unit', ({ numPassedTests, numFailedTests }) => [numPassedTests, numFailedTests]);
const whole = readCounts('journeys', ({ stats }) => [stats.expected + stats.flaky, stats.unexpected]);
for (const reason of whole.leftOut) console.log(`Left out: ${reason}`);
// Once more at the end, which is all that some of those who run this will see.
for (const failure of [...unit.failures, ...whole.failures]) console.log(failure);
const passed = unit.passed + whole.passed;
// A step that failed without a failed test, like a file that could not be read, counts as one.
const failed =
  [...checks, isSyncFine].filter((isFine) => !isFine).length +
  Math.max(unit.failed, unitTests ? 0 : 1) +
  Math.max(whole.failed, journeys ? 0 : 1);
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed === 0 ? 0 : 1;

/** Runs a tool of node_modules; gives whether it was content. */
function run(/** @type {string} */ command, /** @type {Record<string, string>} */ settings = {}) {
  console.log(`> ${command}`);
  return new Promise((resolve) => {
    const env = { ...process.env, ...settings };
    const tool = spawn(`npx --no-install ${command}`, { cwd, env, shell: true, stdio: 'inherit' });
    tool.once('exit', (status) => resolve(status === 0));
  });
}

/** Random programs of several synchronising devices, spread over the processors. */
async function runSyncSeeds(/** @type {number} */ count) {
  const parts = Math.min(8, availableParallelism());
  const size = Math.ceil(count / parts);
  const begun = Date.now();
  const runs = Array.from({ length: parts }, (_, part) => {
    const settings = { CORVELIN_SYNC_SEEDS: `${size}`, CORVELIN_RANDOM_SEED: `${1 + part * size}` };
    return run('vitest run randomRuns --silent', settings);
  });
  const results = await Promise.all(runs);
  console.log(`${parts * size} random runs of synchronisation took ${Math.round((Date.now() - begun) / 1000)} s`);
  return results.every(Boolean);
}

/**
 * @param {string} name
 * @param {(report: any) => [number, number]} read
 */
function readCounts(name, read) {
  try {
    const report = JSON.parse(readFileSync(new URL(`../${results}/${name}.json`, import.meta.url), 'utf8'));
    const [passed, failed] = read(report);
    return { passed, failed, leftOut: findLeftOut(report), failures: findFailures(report) };
  } catch {
    return { passed: 0, failed: 0, leftOut: [], failures: [] };
  }
}

/** Each test that failed, if only at first, with the beginning of its reason. Both kinds of reports are read. */
function findFailures(/** @type {any} */ { testResults = [], suites = [], specs = [] }) {
  const files = testResults.filter((/** @type {any} */ { message }) => message);
  const failures = [
    ...files.map((/** @type {any} */ { name, message }) => [false, name, message]),
    ...testResults.flatMap((/** @type {any} */ { name, assertionResults }) =>
      assertionResults.map((/** @type {any} */ { status, fullName, failureMessages: [reason] }) => {
        return [status !== 'failed', name, fullName, reason];
      }),
    ),
    ...specs.map((/** @type {any} */ { ok, file, title, tests }) => {
      return [ok, file, title, tests[0]?.results[0]?.error?.message];
    }),
  ].filter((parts) => parts.at(-1));
  const here = failures.map(([isFine, ...parts]) => {
    const text = parts
      .join(' › ')
      .replace(/\n.*node_modules.*/g, '')
      .slice(0, 1500);
    return `${isFine ? 'Passed at another try' : 'Failed'}: ${text}`;
  });
  return [...here, ...suites.flatMap(findFailures)];
}

/** What this machine has no means for, each with its reason. */
function findLeftOut(/** @type {any} */ { suites = [], specs = [] }) {
  const here = specs.flatMap((/** @type {any} */ { title, tests }) => {
    const reasons = tests.flatMap((/** @type {any} */ { annotations }) => annotations);
    return reasons
      .filter((/** @type {any} */ { type }) => type === 'skip')
      .map((/** @type {any} */ { description }) => `${title} (${description})`);
  });
  return [...here, ...suites.flatMap(findLeftOut)];
}
