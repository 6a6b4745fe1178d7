import { signal } from '@preact/signals';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CardsChangeNotifier } from '#features/cards/core';
import type { AppLocalePreference } from '#l10n';
import type { WidgetStore } from '#platform';
import { AppColorPalette } from '#ui_kit/theme';
import { HomeWidgetSyncService } from './HomeWidgetSyncService';

const ticksKey = 'corvelin.widget.pending_toggles.v1';
const change = { threads: new Map([['c', new Set<string>()]]), hasTemplates: false, hasOverviewOrders: false };

let texts: Map<string, string>;
let log: string[];
const changes = new CardsChangeNotifier();
const preference = signal<AppLocalePreference>('zh-Hant');
const isInForeground = signal(true);
const store: WidgetStore = {
  hasHomeScreenWidgets: true,
  get: async (key) => texts.get(key) ?? null,
  set: async (changed) => {
    for (const [key, text] of Object.entries(changed)) {
      if (text === null) texts.delete(key);
      else texts.set(key, text);
    }
  },
  change: async (key, work) => void texts.set(key, work(texts.get(key) ?? null)),
  requestUpdate: () => {},
  listen: () => () => {},
};
const feed = {
  completeTodo: vi.fn(async (cardId: string, itemId: string) => void log.push(`tick ${cardId} ${itemId}`)),
  readReminders: vi.fn(async () => {
    log.push('read');
    return {};
  }),
  readTodos: async () => ({}),
  readCards: async () => ({}),
};

let service: HomeWidgetSyncService;
let end = () => {};
beforeEach(async () => {
  vi.useFakeTimers();
  texts = new Map();
  log = [];
  const [palette] = AppColorPalette.all;
  if (!palette) throw new Error();
  const preferences = { getText: () => null } as never;
  const lifecycle = { isInForeground };
  service = new HomeWidgetSyncService({
    store,
    feed,
    changes,
    lifecycle,
    preferences,
    appearance: { palette },
    locale: { preference },
  });
  end = service.start();
  await vi.advanceTimersByTimeAsync(1000);
  log = [];
});
afterEach(() => end());

test('many changes make one pass, and any number during a pass one more', async () => {
  for (let count = 0; count < 10; count++) {
    changes.notify(change);
    await vi.advanceTimersByTimeAsync(300);
  }
  expect(log).toEqual([]);
  await vi.advanceTimersByTimeAsync(400);
  expect(log).toEqual(['read']);
  void service.requestRefresh();
  await expect.poll(() => log).toHaveLength(2);
  await Promise.all([service.requestRefresh(), service.requestRefresh()]);
  expect(log).toHaveLength(3);
});

test('ticks are stored before the documents are written; those that fail or come meanwhile stay', async () => {
  texts.set(ticksKey, JSON.stringify(['c1|m1', '|x', 'y|', 'z', 'c1|m1', 'full|m', 'c2|a|b']));
  feed.completeTodo.mockImplementationOnce(async (...todo) => {
    log.push(`tick ${todo.join(' ')}`);
    texts.set(ticksKey, JSON.stringify([...JSON.parse(texts.get(ticksKey) ?? ''), 'new|m']));
  });
  feed.completeTodo.mockImplementationOnce(() => Promise.reject(new Error('The device is full')));
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  await service.requestRefresh();
  expect(log).toEqual(['tick c1 m1', 'tick c2 a|b', 'read']);
  expect(JSON.parse(texts.get(ticksKey) ?? '')).toEqual(['full|m', 'new|m']);
});

test('who leaves the app finds the latest text on the home screen', async () => {
  changes.notify(change);
  isInForeground.value = false;
  await vi.advanceTimersByTimeAsync(0);
  expect(log).toEqual(['read']);
  isInForeground.value = true;
});

test('widgets learn the language and the colours', async () => {
  const localeKey = 'corvelin.widget.locale.v1';
  expect(texts.get(localeKey)).toBe('zh-hant');
  expect(texts.get('corvelin.widget.theme_colors.v1')).toBe(
    '{"primary":"5b9e97","secondary":"8c9baa","tertiary":"c4967a"}',
  );
  preference.value = 'system';
  await vi.advanceTimersByTimeAsync(0);
  expect(texts.has(localeKey)).toBe(false);
});
