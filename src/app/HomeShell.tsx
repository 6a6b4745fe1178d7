import './HomeShell.css';
import type { ComponentChild } from 'preact';
import { useEffect } from 'preact/hooks';
import { CardsOverviewPage } from '#features/cards/overview';
import type { OpenPage } from '#ui_kit';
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
  const tabs: Record<HomeTab, ComponentChild> = { cards: <CardsOverviewPage state={state.overview} />, settings };
  return (
    <div class="home-shell">
      {Object.entries(tabs).map(([tab, content]) => (
        <div key={tab} class="home-shell-tab" inert={tab !== state.selectedTab.value}>
          {content}
        </div>
      ))}
      <AppShellTabBar state={state} />
    </div>
  );
}
