import { effect, type ReadonlySignal } from '@preact/signals';
import { type CardsChangeNotifier, priorityLabelsKey } from '#features/cards/core';
import { type AppLocalePreference, texts } from '#l10n';
import type { Lifecycle, Preferences, Remote, WidgetStore } from '#platform';
import type { AppColorPalette } from '#ui_kit/theme';
import type { WidgetDocuments, WidgetFeed } from './WidgetFeed';
import { widgetKinds } from './widgetKinds';

/** Typing changes a card several times a second. */
const patienceMillis = 400;
const ticksKey = keyOf('pending_toggles');

interface HomeWidgetServices {
  readonly store: WidgetStore;
  readonly feed: Remote<WidgetFeed>;
  readonly changes: CardsChangeNotifier;
  readonly lifecycle: Lifecycle;
  readonly preferences: Preferences;
  readonly appearance: { readonly palette: AppColorPalette };
  readonly locale: { readonly preference: ReadonlySignal<AppLocalePreference> };
}

/** Keeps what the widgets on the home screen show in step with the cards, and brings back what was ticked on them. */
export class HomeWidgetSyncService {
  private running: Promise<unknown> = Promise.resolve();
  private waiting: Promise<void> | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isEnded = false;

  constructor(private readonly services: HomeWidgetServices) {}

  /** Keeps on until the function that it gives is called. */
  start(): () => void {
    const { store, changes, lifecycle, preferences, appearance, locale } = this.services;
    const ends = [
      changes.listen(this.refreshSoon),
      store.listen(this.refresh),
      lifecycle.isInForeground.subscribe(this.refresh), // Who leaves the app sees the widgets next.
      effect(() => {
        void [texts.value, preferences.getText(priorityLabelsKey)]; // Documents hold names of both.
        this.refreshSoon();
      }),
      effect(() => this.publish('locale', widgetLocale(locale.preference.value))),
      effect(() => this.publish('theme_colors', JSON.stringify(widgetColors(appearance.palette)))),
    ];
    return () => {
      this.isEnded = true;
      clearTimeout(this.timer);
      for (const end of ends) end();
    };
  }

  /** Writes all documents as the cards are at the time of the call. */
  requestRefresh(): Promise<void> {
    // A pass under way may have read the cards too early; the next one serves all who ask until it begins.
    this.waiting ??= this.running.then(() => {
      this.waiting = null;
      const pass = this.refreshAll();
      this.running = pass.catch(() => {});
      return pass;
    });
    return this.waiting;
  }

  /** Resolves when all that was ticked on widgets is stored. */
  async applyPendingToggles(): Promise<void> {
    const { store, feed } = this.services;
    const handled = new Set<string>();
    for (const tick of new Set(readTicks(await store.get(ticksKey)))) {
      const [, cardId, itemId] = /^([^|]+)\|(.+)$/s.exec(tick) ?? [];
      try {
        if (cardId && itemId) await feed.completeTodo(cardId, itemId);
        handled.add(tick);
      } catch (error) {
        this.report(error); // It stays for the next time.
      }
    }
    if (handled.size === 0) return;
    // Widgets may have added others meanwhile.
    await store.change(ticksKey, (text) => JSON.stringify(readTicks(text).filter((tick) => !handled.has(tick))));
  }

  private async refreshAll(): Promise<void> {
    const { store, feed } = this.services;
    await this.applyPendingToggles();
    clearTimeout(this.timer); // Whatever has changed until now is in this pass.
    const { untitledNote: card, untitled: item } = texts.value;
    await this.write(await feed.readReminders({ card, item }));
    await this.write(await feed.readTodos());
    await this.write(await feed.readCards());
    store.requestUpdate(widgetKinds);
  }

  private write(documents: WidgetDocuments): Promise<void> {
    const entries = Object.entries(documents).map(([name, text]) => [keyOf(name), text]);
    return this.services.store.set(Object.fromEntries(entries));
  }

  private publish(name: string, text: string | null): void {
    const { store } = this.services;
    store
      .set({ [keyOf(name)]: text })
      .then(() => store.requestUpdate(widgetKinds))
      .catch(this.report);
  }

  private readonly refresh = (): void => {
    this.requestRefresh().catch(this.report);
  };

  private readonly refreshSoon = (): void => {
    clearTimeout(this.timer);
    this.timer = setTimeout(this.refresh, patienceMillis);
  };

  private readonly report = (error: unknown): void => {
    if (!this.isEnded) console.warn('The widgets on the home screen have to wait.', error);
  };
}

function keyOf(name: string): string {
  return `corvelin.widget.${name}.v1`;
}

/** Each names a card and an item, as `CARD|ITEM`. */
function readTicks(text: string | null): readonly string[] {
  try {
    const value: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(value) ? value.filter((tick) => typeof tick === 'string') : [];
  } catch {
    return [];
  }
}

/** Null when widgets are to follow the device. */
function widgetLocale(preference: AppLocalePreference): string | null {
  return preference === 'system' ? null : preference.toLowerCase();
}

function widgetColors({ light }: AppColorPalette) {
  const digits = (color: string) => color.slice(1).toLowerCase();
  return { primary: digits(light.primary), secondary: digits(light.secondary), tertiary: digits(light.tertiary) };
}
