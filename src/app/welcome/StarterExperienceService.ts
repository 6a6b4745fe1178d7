import type { CardsRepository } from '#features/cards/core';
import type { FileStore, Preferences } from '#platform';

const seedKey = 'cards_starter_experience.seed_version';
/** The first cards of today, with pictures. */
const seedVersion = 10;
const welcomeKey = 'cards_starter_experience.welcome_version';
const welcomeVersion = 2;

/** What a new user finds: the welcome and the first cards. */
export class StarterExperienceService {
  constructor(
    private readonly cards: CardsRepository,
    private readonly preferences: Preferences,
    private readonly files: FileStore,
  ) {}

  /** True until the first cards were dealt with. */
  get isFirstStart(): boolean {
    return (this.preferences.getInteger(seedKey) ?? 0) < seedVersion;
  }

  get isWelcomeDue(): boolean {
    return (this.preferences.getInteger(welcomeKey) ?? 0) < welcomeVersion;
  }

  /** Whoever has cards already gets one that tells what is new. */
  async ensureSeeded(hasCards: boolean): Promise<void> {
    if (!this.isFirstStart) return;
    const { starterCards, storeStarterPictures, whatsNewCard } = await import('./starterCards');
    const t = (await import('#l10n/later')).allTexts.value;
    const isTold = hasCards && (await this.cards.loadThreads()).some(({ title }) => title === t.whatsNewTitle);
    if (!isTold) {
      const pictures = await storeStarterPictures(this.files, t);
      const cards = hasCards ? [whatsNewCard(t, pictures)] : starterCards(t, pictures);
      await this.cards.createFilledThreads(cards, { areStarters: !hasCards });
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
