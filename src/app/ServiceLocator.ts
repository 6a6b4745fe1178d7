import type { CardsChangeNotifier, CardsRepository } from '#features/cards/core';
import { AppearanceSettings, GlassSettings, InteractionSettings } from '#features/settings';
import { AppLocaleController } from '#l10n';
import { type StoredPreferences, SystemClock } from '#platform';
import type { Navigator } from '#ui_kit';
import type { Store } from './openStore';

/** The services that live as long as this tab holds the store. */
export class ServiceLocator {
  readonly clock = new SystemClock();
  readonly cards: CardsRepository;
  readonly changes: CardsChangeNotifier;
  readonly preferences: StoredPreferences;
  readonly appearance: AppearanceSettings;
  readonly glass: GlassSettings;
  readonly interaction: InteractionSettings;
  readonly locale: AppLocaleController;

  constructor(
    { cards, changes, preferences }: Store,
    readonly navigator: Navigator,
  ) {
    this.cards = cards;
    this.changes = changes;
    this.preferences = preferences;
    this.appearance = new AppearanceSettings(preferences);
    this.glass = new GlassSettings(preferences);
    this.interaction = new InteractionSettings(preferences);
    this.locale = new AppLocaleController(preferences);
  }
}
