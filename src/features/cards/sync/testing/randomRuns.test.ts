import { expect, test } from 'vitest';
import { parseSteps, textOfSteps } from '#features/cards/core';
import { failureOf, shortened, stepsOf } from './testRandomRun';

// `npm test` runs many of these seeds, `CORVELIN_RANDOM_RUNS=500 npx vitest run randomRuns` draws new ones. One that
// fails is printed in its shortest form and joins those that failed once: the seed also chooses devices and server.
const drawn = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const count = drawn || Number(process.env.CORVELIN_SYNC_SEEDS ?? 4);
const first = Number(process.env.CORVELIN_RANDOM_SEED ?? (drawn ? Date.now() % 2 ** 31 : 1));
const failedOnce: readonly (readonly [seed: number, steps: string])[] = [];

test.each(failedOnce)('what failed once with seed %i works', async (seed, steps) => {
  expect(await failureOf(parseSteps(steps), seed)).toBeNull();
});

test.each([
  { place: 'over a server that fails now and then', hasCloud: false, count },
  // Most of it is the same, and a small machine should not test for long.
  {
    place: "while they move between a server and the platform's cloud",
    hasCloud: true,
    count: drawn || Math.min(count, 10),
  },
])(`devices stay equal $place ($count seeds from ${first})`, { timeout: 3_600_000 }, async ({ hasCloud, count }) => {
  for (let seed = first; seed < first + count; seed++) {
    const steps = stepsOf(seed, hasCloud);
    if (!(await failureOf(steps, seed, hasCloud))) continue;
    const shortest = await shortened(steps, async (rest) => (await failureOf(rest, seed, hasCloud)) !== null);
    throw new Error(`Seed ${seed}: ${textOfSteps(shortest)}`, { cause: await failureOf(shortest, seed, hasCloud) });
  }
});
