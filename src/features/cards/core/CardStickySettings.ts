import { isJsonMap, trimmedTextOrNull } from './valueCoding';

/** How a card looks as a sticky note. */
export interface CardStickySettings {
  /** Never empty; "auto" lets the list choose. */
  readonly iconKey: string;
}

export const CardStickySettings = {
  /** Any value that names no icon gives "auto". */
  withIcon(iconKey: unknown): CardStickySettings {
    return { iconKey: trimmedTextOrNull(iconKey) ?? 'auto' };
  },

  toJson({ iconKey }: CardStickySettings) {
    return { iconKey };
  },

  fromJson(value: unknown): CardStickySettings {
    return CardStickySettings.withIcon(isJsonMap(value) ? value.iconKey : null);
  },
};
