import type { Preferences } from '#platform';
import type { CustomEmojis } from '#ui_kit/icons';

const key = 'thread.leading.custom_emojis.v1';
const most = 30;

/** Emoji that the user typed as icons of conversations. */
export class ConversationIconCustomEmojis implements CustomEmojis {
  constructor(private readonly preferences: Preferences) {}

  get emojis(): readonly string[] {
    return this.preferences.getTextList(key) ?? [];
  }

  add(text: string): void {
    const emoji = text.trim();
    if (emoji) this.preferences.setTextList(key, [emoji, ...this.without(emoji)].slice(0, most));
  }

  remove(emoji: string): void {
    this.preferences.setTextList(key, this.without(emoji));
  }

  private without(emoji: string): readonly string[] {
    return this.emojis.filter((other) => other !== emoji);
  }
}
