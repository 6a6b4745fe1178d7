import { beforeEach, expect, test, vi } from 'vitest';
import { openTestCardStore } from '#features/cards/core';
import { UnavailableFileStore } from '#platform';
import { StarterExperienceService } from './StarterExperienceService';

const seedKey = 'cards_starter_experience.seed_version';
const news = 'Corvelin 2.0 at a glance';

let store: Awaited<ReturnType<typeof openTestCardStore>>;

beforeEach(async () => {
  store = await openTestCardStore();
  vi.spyOn(console, 'warn').mockImplementation(() => {}); // The pictures cannot be stored here.
});

async function start(): Promise<readonly string[]> {
  const { cards, preferences } = store;
  const files = new UnavailableFileStore(new Error('No files'));
  await new StarterExperienceService(cards, preferences, files).ensureSeeded(await cards.hasAnyCard());
  return (await cards.loadThreads()).map(({ title }) => title);
}

test('a new user finds five cards, also when their pictures cannot be stored, and no more at the next start', async () => {
  const titles = await start();
  expect(titles).toHaveLength(5);
  expect(await start()).toEqual(titles);
});

test.each([
  ['one with what is new', 'Shopping', 9, ['Shopping', news]],
  ['none when that is there from another device', news, 9, [news]],
  ['none when it was told before', 'Shopping', 10, ['Shopping']],
])('who has cards gets %s', async (_, title, version, titles) => {
  await store.cards.createThread({ title });
  store.preferences.setInteger(seedKey, version);
  expect((await start()).toSorted()).toEqual(titles.toSorted());
});
