import { type Preferences, parseJson } from '#platform';

const key = 'cards_chat_bubble_saved_colors_v1';
const most = 10;

/** Bubble colours that the user mixed, the newest first. */
export class ChatBubbleSavedColors {
  constructor(private readonly preferences: Preferences) {}

  get colors(): readonly number[] {
    const stored = parseJson(this.preferences.getText(key));
    return Array.isArray(stored) ? stored.filter((color) => Number.isInteger(color)) : [];
  }

  add(color: number): void {
    this.save([color, ...this.colors.filter((other) => other !== color)].slice(0, most));
  }

  remove(color: number): void {
    this.save(this.colors.filter((other) => other !== color));
  }

  private save(colors: readonly number[]): void {
    this.preferences.setText(key, JSON.stringify(colors));
  }
}
