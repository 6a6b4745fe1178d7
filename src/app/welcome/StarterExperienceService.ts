import type { CardsRepository } from '#features/cards/core';
import { texts } from '#l10n';
import type { Preferences } from '#platform';

const seedKey = 'cards_starter_experience.seed_version';
/** The first cards of today; 10 is the set that shows pictures, too. */
const seedVersion = 9;
const welcomeKey = 'cards_starter_experience.welcome_version';
const welcomeVersion = 2;

/** What a new user finds: the welcome and the first cards. */
export class StarterExperienceService {
  constructor(
    private readonly cards: CardsRepository,
    private readonly preferences: Preferences,
  ) {}

  /** True until the first cards were dealt with. */
  get isFirstStart(): boolean {
    return (this.preferences.getInteger(seedKey) ?? 0) < seedVersion;
  }

  get isWelcomeDue(): boolean {
    return (this.preferences.getInteger(welcomeKey) ?? 0) < welcomeVersion;
  }

  /** Whoever has cards already gets none. */
  async ensureSeeded(hasCards: boolean): Promise<void> {
    if (!this.isFirstStart) return;
    if (!hasCards) {
      const { starterCards } = await import('./starterCards');
      await this.cards.createFilledThreads(starterCards(texts.value), { areStarters: true });
    }
    this.preferences.setInteger(seedKey, seedVersion);
  }

  markWelcomeSeen(): void {
    this.preferences.setInteger(welcomeKey, welcomeVersion);
  }

  /** Leaves out both. */
  skip(): void {
    this.preferences.setInteger(seedKey, seedVersion);
    this.markWelcomeSeen();
  }
}
