import './HomeShell.css';
import type { ComponentChild } from 'preact';
import { useEffect } from 'preact/hooks';
import { CardsOverviewPage } from '#features/cards/overview';
import { FadeThroughSwitcher, type OpenPage } from '#ui_kit';
import { AppShellTabBar } from './AppShellTabBar';
import type { HomeShellState, HomeTab } from './HomeShellState';

interface HomeShellProps {
  readonly state: HomeShellState;
  readonly page: OpenPage;
  readonly settings: ComponentChild;
}

/** The page under every other one. Its tabs are built once and kept, with their scroll place and texts. */
export function HomeShell({ state, page, settings }: HomeShellProps) {
  useEffect(() => page.interceptBack(() => state.onBackInvoked()), [page, state]);
  const tabs: { key: HomeTab; content: ComponentChild }[] = [
    { key: 'cards', content: <CardsOverviewPage state={state.overview} /> },
    { key: 'settings', content: settings },
  ];
  return (
    <div class="home-shell">
      <FadeThroughSwitcher pages={tabs} shownKey={state.selectedTab.value} />
      <AppShellTabBar state={state} />
    </div>
  );
}
