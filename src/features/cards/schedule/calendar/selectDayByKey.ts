import { addDays } from '#platform';
import { isWeekShown } from '../state/isWeekShown';
import type { ScheduleState } from '../state/ScheduleState';

const daySteps: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };
const monthSteps: Readonly<Record<string, 1 | -1>> = { PageUp: -1, PageDown: 1 };

/** The keys of a calendar's day: arrows for another day, Page Up and Page Down for the month. */
export function selectDayByKey(state: ScheduleState, event: KeyboardEvent & { readonly currentTarget: Element }): void {
  const { key } = event;
  const isMirrored = /Left|Right/.test(key) && getComputedStyle(event.currentTarget).direction === 'rtl';
  const days = (daySteps[key] ?? 0) * (isMirrored ? -1 : 1);
  const months = monthSteps[key];
  if (!days && !months) return;
  event.preventDefault();
  if (months) state.stepMonth(months);
  else state.selectDay(addDays(state.selectedDay.peek(), days));
  focusSelectedDay(state);
}

/** A month that is further away takes some frames to be drawn. */
export function focusSelectedDay(state: ScheduleState, framesLeft = 10): void {
  const look = isWeekShown(state.settings) ? 'week' : 'month';
  requestAnimationFrame(() => {
    const page = `[data-top] .schedule-calendar .sliding-page:not([inert]) > [data-look=${look}]`;
    const day = document.querySelector<HTMLElement>(`${page} > [aria-pressed=true]`);
    if (day) day.focus({ preventScroll: true });
    else if (framesLeft > 0) focusSelectedDay(state, framesLeft - 1);
  });
}
