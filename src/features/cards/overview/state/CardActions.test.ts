import { afterEach, expect, test, vi } from 'vitest';
import { type CardsRepository, openTestCardStore } from '#features/cards/core';
import type { BringBackReminders } from '#features/cards/reminders';
import { whenNeeded } from '#platform';
import { hideSnackBar, isMessageShown } from '#ui_kit';
import { CardActions } from './CardActions';
import type { CardsOverviewServices } from './CardsOverviewState';

afterEach(() => vi.unstubAllGlobals());

const bringNothingBack = async () => {};

test.each<[string, () => Promise<BringBackReminders | null>, isArchived: boolean, isTold: boolean]>([
  ['goes when the user has answered', async () => bringNothingBack, true, true],
  ['stays when the user wants it to', async () => null, false, false],
  ['stays when the question cannot be fetched', () => Promise.reject(new Error('No network')), false, true],
])('a card with a reminder %s', async (_, askBeforeArchiving, isArchived, isTold) => {
  vi.stubGlobal('window', globalThis);
  const { store, preferences } = await openTestCardStore();
  const cards: CardsRepository = whenNeeded(async () => store);
  const reminders = { askBeforeArchiving };
  const actions = new CardActions({ cards, preferences, reminders } as unknown as CardsOverviewServices);
  const thread = store.createThread({ title: 'Dentist' });
  for (const archive of [() => actions.archive(thread), () => actions.archiveAll([thread])]) {
    hideSnackBar();
    store.changeThread(thread.id, { isArchived: false });
    expect(await archive()).toBe(isArchived);
    expect([store.loadThread(thread.id)?.isArchived, isMessageShown()]).toEqual([isArchived, isTold]);
  }
});
