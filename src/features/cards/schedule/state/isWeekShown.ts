import { signal } from '@preact/signals';
import type { ScheduleSettings } from './ScheduleSettings';

/** The day stands beside the calendar, as the style sheets say with the same words. */
const wide = globalThis.matchMedia?.(
  '(min-width: 840px) and (orientation: landscape), (min-width: 600px) and (max-height: 560px)',
);
const isWide = signal(wide?.matches ?? false);
wide?.addEventListener('change', ({ matches }) => {
  isWide.value = matches;
});

/** A month is folded only to leave room for the day below it. */
export function canFold(): boolean {
  return !isWide.value;
}

export function isWeekShown(settings: ScheduleSettings): boolean {
  return settings.isWeekMode && canFold();
}
