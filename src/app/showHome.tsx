import { type LaunchActionBridge, LaunchActionHandler } from '#app/launch';
import { CardsOverviewState } from '#features/cards/overview';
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
  if (signal.aborted) return;

  const openCard: CardsOverviewState['services']['openCard'] = (...target) => openCardPage(services, ...target);
  const hasAddButton = () => addButton.position === 'appBarTopRight';
  const { changes, preferences, files, clock } = services;
  const overview = new CardsOverviewState({ cards, changes, preferences, files, clock, hasAddButton, openCard });
  const shell = new HomeShellState(overview);
  void navigator.push((page) => (
    <HomeShell state={shell} page={page} addButton={addButton} settings={<SettingsPage services={services} />} />
  ));
  const showCards = () => {
    navigator.closeAll();
    shell.selectTab('cards');
  };
  const actions = new LaunchActionHandler({ cards, navigator, showCards, openCard });
  for (const end of [launches.listen(actions.handle), keepFirstFrame(shell), scheduleLaunchTasks(services)]) {
    signal.addEventListener('abort', end);
  }
}
