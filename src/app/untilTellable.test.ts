import { signal } from '@preact/signals';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hideSnackBar, type Navigator, showFloatingSnackBar } from '#ui_kit';
import { untilTellable } from './untilTellable';

const layer = {} as Navigator['layers']['value'][number];
const surroundings = {
  appLock: { isLocked: signal(false) },
  lifecycle: { isInForeground: signal(true) },
  navigator: { layers: signal([layer]) },
};
const { appLock, lifecycle, navigator } = surroundings;
const focus = { activeElement: null as unknown };
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000);

let session: AbortController;
let told: string[];
const tell = async (text: string, reason = signal(true)) => {
  if (await untilTellable(reason, surroundings, session.signal)) {
    told.push(text);
    showFloatingSnackBar(text, { duration: 10_000 });
  }
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('document', focus);
  session = new AbortController();
  told = [];
});

afterEach(async () => {
  session.abort();
  hideSnackBar();
  await seconds(9);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each<[string, () => void, () => void]>([
  [
    'a page lies over the home page',
    () => (navigator.layers.value = [layer, layer]),
    () => (navigator.layers.value = [layer]),
  ],
  ['there is no home page yet', () => (navigator.layers.value = []), () => (navigator.layers.value = [layer])],
  ['the notes are locked', () => (appLock.isLocked.value = true), () => (appLock.isLocked.value = false)],
  [
    'the user is elsewhere',
    () => (lifecycle.isInForeground.value = false),
    () => (lifecycle.isInForeground.value = true),
  ],
  ['another message is shown', () => showFloatingSnackBar('Saved', { duration: 99_000 }), hideSnackBar],
  ['somebody writes', () => (focus.activeElement = { matches: () => true }), () => (focus.activeElement = null)],
])('nothing is told while %s', async (_, disturb, end) => {
  disturb();
  void tell('News');
  await seconds(60);
  expect(told).toEqual([]);
  end();
  await seconds(1);
  expect(told).toEqual(['News']);
});

test('one thing is told at a time, and what is no longer true not at all', async () => {
  const isFailing = signal(true);
  void tell('First');
  void tell('Failure', isFailing);
  void tell('Last');
  await seconds(9);
  expect(told).toEqual(['First']);
  isFailing.value = false;
  await seconds(3);
  expect(told).toEqual(['First', 'Last']);
});

test('a reason that is still to come holds nobody up', async () => {
  const reason = signal(false);
  void tell('Later', reason);
  void tell('Now');
  await seconds(20);
  expect(told).toEqual(['Now']);
  reason.value = true;
  await seconds(1);
  expect(told).toEqual(['Now', 'Later']);
});

test('what waits when another tab takes the notes is not told, and blocks nothing after it', async () => {
  navigator.layers.value = [layer, layer];
  void tell('Of before');
  session.abort();
  navigator.layers.value = [layer];
  session = new AbortController();
  void tell('Of now');
  await seconds(3);
  expect(told).toEqual(['Of now']);
});
