import { type Preferences, Setting } from '#platform';

export type LiquidGlassVisualStyle = 'clear' | 'standard' | 'contrast';
export type LiquidGlassMotionLevel = 'calm' | 'standard' | 'lively';

const enabled = Setting.flag('liquid_glass_enabled_v1', false);
const visualStyle = Setting.choice('liquid_glass_visual_style_v1', 'standard', 'clear', 'contrast');
const motionLevel = Setting.choice('liquid_glass_motion_level_v1', 'standard', 'calm', 'lively');

/** The translucent look of bars and menus, and how lively things move. */
export class GlassSettings {
  constructor(private readonly preferences: Preferences) {}

  get enabled(): boolean {
    return enabled.read(this.preferences);
  }

  setGlassEnabled(isEnabled: boolean): void {
    if (isEnabled !== this.enabled) enabled.write(this.preferences, isEnabled);
  }

  get visualStyle(): LiquidGlassVisualStyle {
    return visualStyle.read(this.preferences);
  }

  setGlassVisualStyle(style: LiquidGlassVisualStyle): void {
    if (style !== this.visualStyle) visualStyle.write(this.preferences, style);
  }

  get motionLevel(): LiquidGlassMotionLevel {
    return motionLevel.read(this.preferences);
  }

  setGlassMotionLevel(level: LiquidGlassMotionLevel): void {
    if (level !== this.motionLevel) motionLevel.write(this.preferences, level);
  }
}
