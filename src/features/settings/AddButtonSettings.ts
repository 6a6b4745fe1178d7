import { type Preferences, Setting } from '#platform';
import type { FloatingOffset } from '#ui_kit';

/** Where the button for a new card is: in the bar of the overview, or wherever the user drags it. */
export type CardsAddButtonPosition = 'appBarTopRight' | 'floatingDraggable';

const positionKey = 'cards_add_button_position_v1';
const olderKey = 'nav_bar_add_button_enabled_v1';
const position = Setting.choice(positionKey, 'appBarTopRight', 'floatingDraggable');
const [dxKey, dyKey] = ['cards_add_button_floating_dx_v1', 'cards_add_button_floating_dy_v1'];
const [dx, dy] = [Setting.measure(dxKey, 1, 0, 1), Setting.measure(dyKey, 1, 0, 1)];
const diameters = { least: 40, usual: 56, most: 72 };
const diameter = Setting.measure(
  'cards_add_button_floating_diameter_v1',
  diameters.usual,
  diameters.least,
  diameters.most,
);

/** Place and size of the button for a new card. What reads a setting here is shown anew when it changes. */
export class AddButtonSettings {
  static readonly diameters = diameters;

  private readonly hadSettings: boolean;

  /** To be made before the app stores anything: earlier settings tell that the user is not new. */
  constructor(private readonly preferences: Preferences) {
    this.hadSettings =
      !preferences.has(positionKey) && [...preferences.entries('').keys()].some((key) => key !== olderKey);
  }

  get position(): CardsAddButtonPosition {
    return position.read(this.preferences);
  }

  setAddButtonPosition(chosen: CardsAddButtonPosition): void {
    if (chosen !== this.position) position.write(this.preferences, chosen);
  }

  /** Once: a new user gets the floating button, everybody else keeps the one in the bar. */
  decideAddButtonPosition(hasCards: boolean): void {
    if (this.preferences.has(positionKey)) return;
    const keepsBar = hasCards || this.hadSettings || this.preferences.getBoolean(olderKey) === true;
    position.write(this.preferences, keepsBar ? 'appBarTopRight' : 'floatingDraggable');
  }

  get floatingOffset(): FloatingOffset {
    const isPlaced = this.preferences.has(dxKey) && this.preferences.has(dyKey);
    return isPlaced ? { dx: dx.read(this.preferences), dy: dy.read(this.preferences) } : { dx: 1, dy: 1 };
  }

  setFloatingAddButtonOffset(offset: FloatingOffset): void {
    dx.write(this.preferences, offset.dx);
    dy.write(this.preferences, offset.dy);
  }

  /** In pixels. */
  get floatingDiameter(): number {
    return diameter.read(this.preferences);
  }

  setFloatingAddButtonDiameter(pixels: number): void {
    diameter.write(this.preferences, pixels);
  }
}
