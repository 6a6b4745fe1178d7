import type { Time } from '#platform';
import type { CardMessage } from '../records/CardMessage';
import type { CardThread } from '../records/CardThread';
import { withLaterParts } from '../records/partTimes';
import type { CardsWriter } from '../store/CardsWriter';

interface Joined<Written> {
  /** The same one as came where nothing is missing in it. */
  readonly joined: Written;
  /** Words or groups were, not only what somebody set. */
  readonly hasOwnWords: boolean;
}

/** A card or item out of a change or a backup, with all that is stored here of which whoever made that had not heard. */
export function joinedRecord<Written extends CardThread | CardMessage>(
  { texts, groups }: CardsWriter,
  stored: Written | null,
  came: Written,
  { micros }: Time,
): Joined<Written> {
  if (!stored) return { joined: came, hasOwnWords: false };
  const text = texts.joined(stored, came, micros);
  const worded = 'title' in stored && 'title' in text ? groups.joined(stored, text, micros) : text;
  return { joined: withLaterParts(worded as Written, stored), hasOwnWords: worded !== came };
}
