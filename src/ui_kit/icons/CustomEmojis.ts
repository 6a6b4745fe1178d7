/** The emoji that the user brought in, the newest first. What reads them is shown anew when they change. */
export interface CustomEmojis {
  readonly emojis: readonly string[];
  add(emoji: string): void;
  remove(emoji: string): void;
}
