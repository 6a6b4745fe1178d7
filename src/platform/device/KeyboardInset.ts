/** What the on-screen keyboard does to the page, in pixels; all is 0 while it is closed. */
export interface KeyboardInset {
  /**
   * `inset` is the height that the keyboard takes away. To show what is written in, some phones also move the part that is
   * seen down the page, by `shift`.
   */
  onChange(listener: (inset: number, shift: number) => void): void;
}
