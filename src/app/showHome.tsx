import { type LaunchActionBridge, LaunchActionHandler } from '#app/launch';
import { StarterExperienceService, WelcomePages } from '#app/welcome';
import { CardsOverviewState } from '#features/cards/overview';
import { NoteSettingsStore, StickyNotePage, StickyNoteState } from '#features/cards/sticky';
import { SettingsPage, showAppearance } from '#features/settings';
import { WebHaptics } from '#platform';
import { connectHaptics, type Navigator } from '#ui_kit';
import { keepFirstFrame } from './firstFrame';
import { HomeShell } from './HomeShell';
import { HomeShellState } from './HomeShellState';
import { openCardPage } from './openCardPage';
import type { Store } from './openStore';
import { ServiceLocator } from './ServiceLocator';
import { scheduleLaunchTasks } from './scheduleLaunchTasks';

/** Shows the home page on an open store, until the signal tells that another tab took it. */
export async function showHome(
  store: Store,
  navigator: Navigator,
  launches: LaunchActionBridge,
  signal: AbortSignal,
): Promise<void> {
  const services = new ServiceLocator(store, navigator);
  const { cards, addButton, interaction } = services;
  connectHaptics(new WebHaptics(), () => interaction.hapticsEnabled);
  showAppearance(services.appearance, services.fonts, services.glass, interaction);
  await Promise.all([services.locale.loadLocalePreference(), services.fonts.loadCurrent()]);
  const starter = new StarterExperienceService(services.cards, services.preferences);
  if (starter.isFirstStart) await settleFirstStart(services, starter);
  if (signal.aborted) return;

  const openCard: CardsOverviewState['services']['openCard'] = (...target) => openCardPage(services, ...target);
  const hasAddButton = () => addButton.position === 'appBarTopRight';
  const { changes, preferences, files, clock } = services;
  const overview = new CardsOverviewState({
    cards,
    changes,
    preferences,
    files,
    clock,
    navigator,
    hasAddButton,
    openCard,
    renderReadOnlyNote: (thread, page) => (
      <StickyNotePage state={new StickyNoteState(thread, services, null, true)} page={page} />
    ),
  });
  void overview.load(); // The store works while the page is drawn.
  const shell = new HomeShellState(overview);
  void navigator.push((page) => (
    <HomeShell state={shell} page={page} addButton={addButton} settings={<SettingsPage services={services} />} />
  ));
  if (starter.isWelcomeDue) {
    void navigator
      .push<boolean>((page) => <WelcomePages page={page} />)
      .then((isSeen) => {
        if (isSeen) starter.markWelcomeSeen();
      });
  }
  const showCards = () => {
    navigator.closeAll();
    shell.selectTab('cards');
  };
  const actions = new LaunchActionHandler({ cards, navigator, showCards, openCard });
  for (const end of [launches.listen(actions.handle), keepFirstFrame(shell), scheduleLaunchTasks(services)]) {
    signal.addEventListener('abort', end);
  }
}

/** Settings whose first value depends on whether the user is new, and what a new user finds. */
async function settleFirstStart(services: ServiceLocator, starter: StarterExperienceService): Promise<void> {
  const hasCards = await services.cards.hasAnyCard();
  services.addButton.decideAddButtonPosition(hasCards);
  new NoteSettingsStore(services.preferences).decideEditorEnterBehavior(hasCards);
  if (location.hash === '#empty')
    starter.skip(); // For demonstrations and measurements.
  else await starter.ensureSeeded(hasCards);
}
