import { signal } from '@preact/signals';
import type { Haptics } from '#platform';

/** The user's choice for the whole app. */
export const globalHapticsEnabled = signal(true);

let haptics: Haptics | null = null;

export function connectHaptics(port: Haptics): void {
  haptics = port;
}

export function hapticTapIfEnabled(): void {
  if (globalHapticsEnabled.peek()) haptics?.tap();
}

export function hapticImpactIfEnabled(): void {
  if (globalHapticsEnabled.peek()) haptics?.impact();
}

export function hapticSelectionIfEnabled(): void {
  if (globalHapticsEnabled.peek()) haptics?.selection();
}
