/** How much of the page the on-screen keyboard covers, in pixels from the lower edge; 0 while it is closed. */
export interface KeyboardInset {
  onChange(listener: (inset: number) => void): void;
}
