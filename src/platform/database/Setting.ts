import type { Preferences } from './Preferences';

/** One stored setting: its key, its form, and the value that holds while nothing sensible is stored. */
export interface Setting<Value> {
  read(preferences: Preferences): Value;
  write(preferences: Preferences, value: Value): void;
}

export const Setting = {
  flag(key: string, usual: boolean): Setting<boolean> {
    return {
      read: (preferences) => preferences.getBoolean(key) ?? usual,
      write: (preferences, isOn) => preferences.setBoolean(key, isOn),
    };
  },

  /** The type of the setting is what is listed here, so none can be forgotten. */
  choice<const Choice extends string>(key: string, usual: Choice, ...others: readonly Choice[]): Setting<Choice> {
    return {
      read: (preferences) => {
        const text = preferences.getText(key)?.trim();
        return others.find((choice) => choice === text) ?? usual;
      },
      write: (preferences, choice) => preferences.setText(key, choice),
    };
  },

  /** A whole number that stays between two others. */
  count(key: string, usual: number, least: number, most: number): Setting<number> {
    const clamp = (value: number) => Math.min(Math.max(value, least), most);
    return {
      read: (preferences) => clamp(preferences.getInteger(key) ?? usual),
      write: (preferences, value) => preferences.setInteger(key, clamp(value)),
    };
  },

  /** A double that stays between two others. */
  measure(key: string, usual: number, least: number, most: number): Setting<number> {
    const clamp = (value: number) => Math.min(Math.max(value, least), most);
    return {
      read: (preferences) => clamp(preferences.getDouble(key) ?? usual),
      write: (preferences, value) => preferences.setDouble(key, clamp(value)),
    };
  },
};
