/*
 * Opens pages that each get a schedule state of their own, which runs from just before the push
 * until the promise of the push resolves.
 */
import { signal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import type { Time } from '#platform';
import { OverdueTodosPage } from './overdue/OverdueTodosPage';
import { SchedulePage } from './SchedulePage';
import { type ScheduleFocus, type ScheduleServices, ScheduleState } from './state/ScheduleState';

/** The schedule of one card or item, on a page of its own. */
export function openFocusedSchedule(services: ScheduleServices, focus: ScheduleFocus, firstDay: Time): Promise<void> {
  const state = new ScheduleState(services, focus, firstDay);
  return openWith(state, () => <SchedulePage state={state} onBack={() => services.navigator.back()} />);
}

export function openOverdueTodos(services: ScheduleServices): Promise<void> {
  const state = new ScheduleState(services);
  return openWith(state, () => <OverdueTodosPage state={state} />);
}

async function openWith(state: ScheduleState, render: () => ComponentChild): Promise<void> {
  // Started first, so the state already runs when the page is drawn.
  const stop = state.start(signal(true));
  await state.services.navigator.push(render);
  // Nothing else stops the state, so it keeps running for as long as the push is pending.
  stop();
}
