import type { Preferences } from '#platform';
import { hapticImpactIfEnabled, hapticTapIfEnabled } from '#ui_kit';

const hapticsKey = 'display_haptics_global_enabled_v1';
const navTransitionsKey = 'ui_motion_nav_transitions_enabled_v1';

/** How the app answers a touch: by vibrating, and by moving from page to page. */
export class InteractionSettings {
  constructor(private readonly preferences: Preferences) {}

  get hapticsEnabled(): boolean {
    return this.preferences.getBoolean(hapticsKey) ?? true;
  }

  /** The change itself is felt: a last tap before haptics go off, an impact when they are back. */
  setHapticsEnabled(isEnabled: boolean): void {
    if (isEnabled === this.hapticsEnabled) return;
    if (!isEnabled) hapticTapIfEnabled();
    this.preferences.setBoolean(hapticsKey, isEnabled);
    if (isEnabled) hapticImpactIfEnabled();
  }

  get navTransitionsEnabled(): boolean {
    return this.preferences.getBoolean(navTransitionsKey) ?? true;
  }

  setNavTransitionsEnabled(isEnabled: boolean): void {
    if (isEnabled !== this.navTransitionsEnabled) this.preferences.setBoolean(navTransitionsKey, isEnabled);
  }
}
