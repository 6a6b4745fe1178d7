import { computed } from '@preact/signals';
import { render } from 'preact';
import { CardsOverviewState } from '#features/cards/overview';
import { StickyNotePage, StickyNoteState } from '#features/cards/sticky';
import { SettingsPage, showAppearance } from '#features/settings';
import { showFirstLocale, texts } from '#l10n';
import { StoreOwnership, WebHaptics, WebKeyboardInset } from '#platform';
import { connectHaptics, connectKeyboardInset, Navigator } from '#ui_kit';
import { AppRoot } from './AppRoot';
import { HomeShell } from './HomeShell';
import { HomeShellState } from './HomeShellState';
import { openStore, type Store } from './openStore';
import { ServiceLocator } from './ServiceLocator';

const textDefaults = computed(() => ({ senderName: texts.value.me, receiverName: texts.value.them }));

export function startApp(): void {
  const root = document.getElementById('app');
  if (!root) return;
  void showFirstLocale();
  connectKeyboardInset(new WebKeyboardInset());
  const navigator = new Navigator();
  const ownership = new StoreOwnership(() => openStore(textDefaults));
  ownership.store.subscribe((store) => {
    if (store) void showFirstPage(store, navigator);
    else navigator.reset();
  });
  ownership.start();
  render(<AppRoot ownership={ownership} navigator={navigator} />, root);
}

async function showFirstPage(store: Store, navigator: Navigator): Promise<void> {
  const services = new ServiceLocator(store, navigator);
  connectHaptics(new WebHaptics(), () => services.interaction.hapticsEnabled);
  showAppearance(services.appearance, services.fonts, services.glass, services.interaction);
  await Promise.all([services.locale.loadLocalePreference(), services.fonts.loadCurrent()]);
  const overview = new CardsOverviewState({
    cards: services.cards,
    changes: services.changes,
    preferences: services.preferences,
    files: services.files,
    clock: services.clock,
    hasAddButton: () => services.addButton.position === 'appBarTopRight',
    openCard: async (thread) => {
      const note = new StickyNoteState(thread, services);
      await navigator.push((page) => <StickyNotePage state={note} onBack={page.close} />);
    },
  });
  const shell = new HomeShellState(overview);
  void navigator.push((page) => (
    <HomeShell state={shell} page={page} settings={<SettingsPage services={services} />} />
  ));
}
