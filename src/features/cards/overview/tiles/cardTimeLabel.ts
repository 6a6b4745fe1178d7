import type { CardThread } from '#features/cards/core';
import { formatCardListTime } from '#l10n';
import { daysBetween, type Time } from '#platform';

/** When a card was changed. What was written further east can have tomorrow's date here: then its time of day tells. */
export function cardTimeLabel({ updatedAt }: Pick<CardThread, 'updatedAt'>, now: Time): string {
  const isTomorrow = daysBetween(updatedAt, now) === -1;
  return formatCardListTime(updatedAt, isTomorrow ? updatedAt : now);
}
