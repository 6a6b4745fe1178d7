import './CardsOverviewPage.css';
import { useSignalEffect } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { passedMinutes } from '#features/cards/reminders';
import { FadeThroughSwitcher } from '#ui_kit';
import { OverviewAppBar } from './OverviewAppBar';
import { OverviewBody } from './OverviewBody';
import type { CardsOverviewState } from './state/CardsOverviewState';
import { useWarmPictures } from './tiles/useWarmPictures';

/** The user's cards: as notes in one of three layouts, or as conversations. */
export function CardsOverviewPage({ state }: { readonly state: CardsOverviewState }) {
  useWarmPictures(state);
  useEffect(() => {
    document.addEventListener('visibilitychange', state.renewToday); // Phones keep pages for days.
    return () => document.removeEventListener('visibilitychange', state.renewToday);
  }, [state]);
  useSignalEffect(() => {
    passedMinutes.value;
    state.renewToday();
  });
  const view = state.view.value;
  return (
    <main class="overview-page">
      <OverviewAppBar state={state} />
      <FadeThroughSwitcher
        pages={[{ key: view, content: <OverviewBody state={state} view={view} /> }]}
        shownKey={view}
      />
    </main>
  );
}
