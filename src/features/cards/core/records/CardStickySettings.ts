import { type LaterValues, withLater } from './laterValues';
import { isJsonMap, trimmedTextOrNull } from './valueCoding';

/** How a card looks as a sticky note. */
export interface CardStickySettings extends LaterValues {
  /** Never empty; "auto" lets the list choose. */
  readonly iconKey: string;
}

export const CardStickySettings = {
  /** Any value that names no icon gives "auto". */
  withIcon(iconKey: unknown): CardStickySettings {
    return { iconKey: trimmedTextOrNull(iconKey) ?? 'auto' };
  },

  toJson({ iconKey, later }: CardStickySettings) {
    return { ...later, iconKey };
  },

  /** What another version of the app does not name stays as it is stored. */
  fromJson(value: unknown, stored?: CardStickySettings): CardStickySettings {
    const json = { ...stored?.later, ...(isJsonMap(value) && value) };
    return withLater(CardStickySettings.withIcon(json.iconKey), json);
  },
};
