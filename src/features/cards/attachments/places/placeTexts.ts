import type { CardLocationAttachment } from '#features/cards/core';
import { allTexts } from '#l10n/later';

/** What is read of a place: its name and, below that, where it is. */
export function placeTexts({ name, address, latitude, longitude }: CardLocationAttachment) {
  const { iconNameLocation, locationUnknown } = allTexts.value;
  const hasPosition = latitude !== null && longitude !== null;
  const position = (digits: number) => (hasPosition ? `${latitude.toFixed(digits)}, ${longitude.toFixed(digits)}` : '');
  const where = address?.trim() || position(5);
  return { title: name?.trim() || (where ? iconNameLocation : locationUnknown), where, position: position(6) };
}
