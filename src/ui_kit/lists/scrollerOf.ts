/** The area that scrolls when the element leaves the screen. */
export function scrollerOf(element: HTMLElement): Element {
  for (let parent: HTMLElement | null = element; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent;
  }
  return document.documentElement;
}
