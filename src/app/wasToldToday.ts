import { dayMillis } from '#platform';
import type { ServiceLocator } from './ServiceLocator';

/** Whether the moment stored under this key is less than a day ago. One that is still to come is of a wrong clock. */
export function wasToldToday({ preferences, clock }: ServiceLocator, key: string): boolean {
  const age = clock.now().micros - (preferences.getInteger(key) ?? 0);
  return age >= 0 && age < 1000 * dayMillis;
}
