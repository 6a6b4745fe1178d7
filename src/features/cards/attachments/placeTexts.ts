import type { CardLocationAttachment } from '#features/cards/core';
import { texts } from '#l10n';

/** What is read of a place: its name and, below that, where it is. */
export function placeTexts({ name, address, latitude, longitude }: CardLocationAttachment) {
  const { iconNameLocation, locationUnknown } = texts.value;
  const hasPosition = latitude !== null && longitude !== null;
  const position = (digits: number) => (hasPosition ? `${latitude.toFixed(digits)}, ${longitude.toFixed(digits)}` : '');
  const where = address?.trim() || position(5);
  return { title: name?.trim() || (where ? iconNameLocation : locationUnknown), where, position: position(6) };
}
