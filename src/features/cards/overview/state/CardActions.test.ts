import { afterEach, expect, test, vi } from 'vitest';
import { type CardsRepository, openTestCardStore } from '#features/cards/core';
import type { BringBackReminders } from '#features/cards/reminders';
import { Time, whenNeeded } from '#platform';
import { hideSnackBar, isMessageShown } from '#ui_kit';
import { CardActions } from './CardActions';
import type { CardsOverviewServices } from './CardsOverviewState';

afterEach(() => vi.unstubAllGlobals());

const bringNothingBack = async () => {};

const noNetwork = () => Promise.reject(new Error('No network'));
const tomorrow = Time.fromDate(new Date(Date.now() + 86_400_000));

test.each<[string, Time | null, () => Promise<BringBackReminders | null>, isArchived: boolean, isTold: boolean]>([
  ['with a reminder goes when the user has answered', tomorrow, async () => bringNothingBack, true, true],
  ['with a reminder stays when the user wants it to', tomorrow, async () => null, false, false],
  ['with a reminder stays when the question cannot be fetched', tomorrow, noNetwork, false, true],
  ['without a reminder goes also when the question cannot be fetched', null, noNetwork, true, true],
])('a card %s', async (_, reminderAt, askBeforeArchiving, isArchived, isTold) => {
  vi.stubGlobal('window', globalThis);
  const { store, preferences } = await openTestCardStore();
  const cards: CardsRepository = whenNeeded(async () => store);
  const reminders = { askBeforeArchiving };
  const actions = new CardActions({ cards, preferences, reminders } as unknown as CardsOverviewServices);
  const thread = { ...store.createThread({ title: 'Dentist' }), reminderAt };
  for (const archive of [() => actions.archive(thread), () => actions.archiveAll([thread])]) {
    hideSnackBar();
    store.changeThread(thread.id, { isArchived: false });
    expect(await archive()).toBe(isArchived);
    expect([store.loadThread(thread.id)?.isArchived, isMessageShown()]).toEqual([isArchived, isTold]);
  }
});
