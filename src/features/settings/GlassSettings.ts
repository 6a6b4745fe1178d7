import type { Preferences } from '#platform';

export type LiquidGlassVisualStyle = 'clear' | 'standard' | 'contrast';
export type LiquidGlassMotionLevel = 'calm' | 'standard' | 'lively';

const enabledKey = 'liquid_glass_enabled_v1';
const visualStyleKey = 'liquid_glass_visual_style_v1';
const motionLevelKey = 'liquid_glass_motion_level_v1';

/** The translucent look of bars and menus, and how lively things move. */
export class GlassSettings {
  constructor(private readonly preferences: Preferences) {}

  get enabled(): boolean {
    return this.preferences.getBoolean(enabledKey) ?? false;
  }

  setGlassEnabled(isEnabled: boolean): void {
    if (isEnabled !== this.enabled) this.preferences.setBoolean(enabledKey, isEnabled);
  }

  get visualStyle(): LiquidGlassVisualStyle {
    const text = this.preferences.getText(visualStyleKey);
    return text === 'clear' || text === 'contrast' ? text : 'standard';
  }

  setGlassVisualStyle(style: LiquidGlassVisualStyle): void {
    if (style !== this.visualStyle) this.preferences.setText(visualStyleKey, style);
  }

  get motionLevel(): LiquidGlassMotionLevel {
    const text = this.preferences.getText(motionLevelKey);
    return text === 'calm' || text === 'lively' ? text : 'standard';
  }

  setGlassMotionLevel(level: LiquidGlassMotionLevel): void {
    if (level !== this.motionLevel) this.preferences.setText(motionLevelKey, level);
  }
}
