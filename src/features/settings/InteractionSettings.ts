import { type Preferences, Setting } from '#platform';
import { hapticImpactIfEnabled, hapticTapIfEnabled } from '#ui_kit';

const haptics = Setting.flag('display_haptics_global_enabled_v1', true);
const navTransitions = Setting.flag('ui_motion_nav_transitions_enabled_v1', true);

/** How the app answers a touch: by vibrating, and by moving from page to page. */
export class InteractionSettings {
  constructor(private readonly preferences: Preferences) {}

  get hapticsEnabled(): boolean {
    return haptics.read(this.preferences);
  }

  /** The change itself is felt: a last tap before haptics go off, an impact when they are back. */
  setHapticsEnabled(isEnabled: boolean): void {
    if (isEnabled === this.hapticsEnabled) return;
    if (!isEnabled) hapticTapIfEnabled();
    haptics.write(this.preferences, isEnabled);
    if (isEnabled) hapticImpactIfEnabled();
  }

  get navTransitionsEnabled(): boolean {
    return navTransitions.read(this.preferences);
  }

  setNavTransitionsEnabled(isEnabled: boolean): void {
    if (isEnabled !== this.navTransitionsEnabled) navTransitions.write(this.preferences, isEnabled);
  }
}
