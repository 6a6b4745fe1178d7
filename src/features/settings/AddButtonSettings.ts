import type { Preferences } from '#platform';
import type { FloatingOffset } from '#ui_kit';

/** Where the button for a new card is: in the bar of the overview, or wherever the user drags it. */
export type CardsAddButtonPosition = 'appBarTopRight' | 'floatingDraggable';

const positionKey = 'cards_add_button_position_v1';
const olderKey = 'nav_bar_add_button_enabled_v1';
const dxKey = 'cards_add_button_floating_dx_v1';
const dyKey = 'cards_add_button_floating_dy_v1';
const diameterKey = 'cards_add_button_floating_diameter_v1';

/** Place and size of the button for a new card. What reads a setting here is shown anew when it changes. */
export class AddButtonSettings {
  static readonly diameters = { least: 40, usual: 56, most: 72 };

  constructor(private readonly preferences: Preferences) {}

  get position(): CardsAddButtonPosition {
    return this.preferences.getText(positionKey) === 'floatingDraggable' ? 'floatingDraggable' : 'appBarTopRight';
  }

  setAddButtonPosition(position: CardsAddButtonPosition): void {
    if (position !== this.position) this.preferences.setText(positionKey, position);
  }

  /**
   * Once, when the app starts and before it stores anything else: a new user gets the floating button, everybody else
   * keeps the one in the bar.
   */
  decideAddButtonPosition(hasCards: boolean): void {
    if (this.preferences.has(positionKey)) return;
    const hasSettings = [...this.preferences.entries('').keys()].some((key) => key !== olderKey);
    const keepsBar = hasCards || hasSettings || this.preferences.getBoolean(olderKey) === true;
    this.preferences.setText(positionKey, keepsBar ? 'appBarTopRight' : 'floatingDraggable');
  }

  get floatingOffset(): FloatingOffset {
    const [dx, dy] = [this.preferences.getDouble(dxKey), this.preferences.getDouble(dyKey)];
    return dx === null || dy === null ? { dx: 1, dy: 1 } : { dx: clamp(dx, 0, 1), dy: clamp(dy, 0, 1) };
  }

  setFloatingAddButtonOffset({ dx, dy }: FloatingOffset): void {
    this.preferences.setDouble(dxKey, clamp(dx, 0, 1));
    this.preferences.setDouble(dyKey, clamp(dy, 0, 1));
  }

  /** In pixels. */
  get floatingDiameter(): number {
    return clampAddButtonDiameter(this.preferences.getDouble(diameterKey) ?? AddButtonSettings.diameters.usual);
  }

  setFloatingAddButtonDiameter(diameter: number): void {
    this.preferences.setDouble(diameterKey, clampAddButtonDiameter(diameter));
  }
}

function clampAddButtonDiameter(diameter: number): number {
  return clamp(diameter, AddButtonSettings.diameters.least, AddButtonSettings.diameters.most);
}

function clamp(value: number, least: number, most: number): number {
  return Math.min(Math.max(value, least), most);
}
