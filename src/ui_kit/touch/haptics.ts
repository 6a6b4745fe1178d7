import type { Haptics } from '#platform';

let haptics: Haptics | null = null;
let isEnabled = () => true;

/** `app` connects the device and the user's switch once. */
export function connectHaptics(port: Haptics, isSwitchedOn: () => boolean): void {
  haptics = port;
  isEnabled = isSwitchedOn;
}

export function hasHaptics(): boolean {
  return haptics?.isAvailable ?? false;
}

/** Answers a press. */
export function hapticTapIfEnabled(): void {
  if (isEnabled()) haptics?.tap();
}

/** Answers something weighty: a row was lifted, a card deleted. */
export function hapticImpactIfEnabled(): void {
  if (isEnabled()) haptics?.impact();
}

/** Answers each step of a value that moves. */
export function hapticSelectionIfEnabled(): void {
  if (isEnabled()) haptics?.selection();
}
